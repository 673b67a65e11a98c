package com.korvane.teams;

import android.content.Context;
import android.content.Intent;
import android.net.Uri;
import android.print.PrintManager;
import android.provider.Settings;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.File;

/** What the pages need of the phone and no published plugin does on every phone. */
@CapacitorPlugin(name = "Phone")
public class PhonePlugin extends Plugin {

    @PluginMethod
    public void printPdf(PluginCall call) {
        File file = new File(Uri.parse(call.getString("path", "")).getPath());
        if (!file.isFile()) {
            call.reject("File not found");
            return;
        }
        getActivity().runOnUiThread(() -> {
            PrintManager printing = (PrintManager) getActivity().getSystemService(Context.PRINT_SERVICE);
            // Phones without a print service have no manager, or one that gives no job.
            if (printing == null || printing.print(call.getString("name", file.getName()), new PdfFile(file), null) == null) {
                call.reject("Printing is not available");
            } else call.resolve();
        });
    }

    @PluginMethod
    public void openSettings(PluginCall call) {
        Uri app = Uri.fromParts("package", getContext().getPackageName(), null);
        getActivity().startActivity(new Intent(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, app));
        call.resolve();
    }
}
