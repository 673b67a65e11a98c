package com.korvane.teams;

import android.graphics.Color;
import android.view.View;
import android.view.ViewGroup;
import android.view.Window;
import androidx.core.view.WindowCompat;
import androidx.core.view.WindowInsetsCompat;
import androidx.core.view.WindowInsetsControllerCompat;
import com.getcapacitor.Bridge;
import com.getcapacitor.BridgeWebChromeClient;

/** Shows a video over the whole screen. The shell's own way ends that as soon as it begins. */
class FullScreenClient extends BridgeWebChromeClient {

    private final Window window;
    private View shown;
    private CustomViewCallback page;

    FullScreenClient(Bridge bridge) {
        super(bridge);
        window = bridge.getActivity().getWindow();
    }

    @Override
    public void onShowCustomView(View view, CustomViewCallback callback) {
        if (shown != null) {
            callback.onCustomViewHidden();
            return;
        }
        shown = view;
        page = callback;
        view.setBackgroundColor(Color.BLACK);
        ((ViewGroup) window.getDecorView()).addView(
            view,
            new ViewGroup.LayoutParams(ViewGroup.LayoutParams.MATCH_PARENT, ViewGroup.LayoutParams.MATCH_PARENT)
        );
        WindowInsetsControllerCompat bars = bars();
        bars.setSystemBarsBehavior(WindowInsetsControllerCompat.BEHAVIOR_SHOW_TRANSIENT_BARS_BY_SWIPE);
        bars.hide(WindowInsetsCompat.Type.systemBars());
    }

    @Override
    public void onHideCustomView() {
        if (shown == null) return;
        ((ViewGroup) window.getDecorView()).removeView(shown);
        bars().show(WindowInsetsCompat.Type.systemBars());
        shown = null;
        page.onCustomViewHidden();
    }

    private WindowInsetsControllerCompat bars() {
        return WindowCompat.getInsetsController(window, window.getDecorView());
    }
}
