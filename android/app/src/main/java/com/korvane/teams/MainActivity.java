package com.korvane.teams;

import android.os.Build;
import android.os.Bundle;
import android.view.View;
import android.view.ViewGroup.MarginLayoutParams;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowInsetsCompat;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        registerPlugin(PhonePlugin.class);
        super.onCreate(savedInstanceState);
        if (getBridge() == null) return;
        keepClear(getBridge().getWebView());
        getBridge().getWebView().setWebChromeClient(new FullScreenClient(getBridge()));
    }

    /**
     * Since Android 15 an app lies beneath the system's bars and the keyboard, if it does not make room itself. The shell's
     * own way (`adjustMarginsForEdgeToEdge`) forgets the keyboard.
     */
    private void keepClear(View pages) {
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.VANILLA_ICE_CREAM) return;
        ViewCompat.setOnApplyWindowInsetsListener(pages, (view, insets) -> {
            Insets covered = insets.getInsets(
                WindowInsetsCompat.Type.systemBars() | WindowInsetsCompat.Type.displayCutout() | WindowInsetsCompat.Type.ime()
            );
            MarginLayoutParams place = (MarginLayoutParams) view.getLayoutParams();
            place.setMargins(covered.left, covered.top, covered.right, covered.bottom);
            view.setLayoutParams(place);
            return WindowInsetsCompat.CONSUMED;
        });
    }
}
