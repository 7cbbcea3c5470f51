package phone;

import android.os.Build;
import android.os.Bundle;
import android.view.View;
import android.view.WindowManager;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowInsetsCompat;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    public void onCreate(Bundle savedInstanceState) {
        registerPlugin(PhonePlugin.class);
        super.onCreate(savedInstanceState);
        // from Android 15 on, the page would else lie under the system's bars and the keyboard
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.VANILLA_ICE_CREAM) {
            ViewCompat.setOnApplyWindowInsetsListener(findViewById(android.R.id.content), this::keepClear);
        }
    }

    /** Runs also when the open keyboard becomes higher or lower. */
    private WindowInsetsCompat keepClear(View page, WindowInsetsCompat covered) {
        int by = WindowInsetsCompat.Type.systemBars() | WindowInsetsCompat.Type.displayCutout();
        if (keyboardResizes()) by |= WindowInsetsCompat.Type.ime();
        Insets edges = covered.getInsets(by);
        page.setPadding(edges.left, edges.top, edges.right, edges.bottom);
        return WindowInsetsCompat.CONSUMED;
    }

    private boolean keyboardResizes() {
        int mode = getWindow().getAttributes().softInputMode & WindowManager.LayoutParams.SOFT_INPUT_MASK_ADJUST;
        return mode != WindowManager.LayoutParams.SOFT_INPUT_ADJUST_NOTHING;
    }
}
