package com.korvane.teams;

import android.os.Bundle;
import android.os.CancellationSignal;
import android.os.ParcelFileDescriptor;
import android.print.PageRange;
import android.print.PrintAttributes;
import android.print.PrintDocumentAdapter;
import android.print.PrintDocumentInfo;
import java.io.File;
import java.io.FileInputStream;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;

/** Hands a PDF file to the phone's print dialog as it is, whatever paper is chosen there. */
class PdfFile extends PrintDocumentAdapter {

    private final File file;

    PdfFile(File file) {
        this.file = file;
    }

    @Override
    public void onLayout(
        PrintAttributes before,
        PrintAttributes now,
        CancellationSignal cancelled,
        LayoutResultCallback callback,
        Bundle extras
    ) {
        PrintDocumentInfo.Builder document = new PrintDocumentInfo.Builder(file.getName());
        document.setContentType(PrintDocumentInfo.CONTENT_TYPE_DOCUMENT);
        if (cancelled.isCanceled()) callback.onLayoutCancelled();
        else callback.onLayoutFinished(document.build(), true);
    }

    @Override
    public void onWrite(PageRange[] pages, ParcelFileDescriptor target, CancellationSignal cancelled, WriteResultCallback callback) {
        new Thread(() -> {
            try (InputStream from = new FileInputStream(file); OutputStream to = new FileOutputStream(target.getFileDescriptor())) {
                byte[] part = new byte[65536];
                for (int length = from.read(part); length > 0 && !cancelled.isCanceled(); length = from.read(part)) {
                    to.write(part, 0, length);
                }
                if (cancelled.isCanceled()) callback.onWriteCancelled();
                else callback.onWriteFinished(new PageRange[] { PageRange.ALL_PAGES });
            } catch (IOException reason) {
                callback.onWriteFailed(reason.getMessage());
            }
        }).start();
    }
}
