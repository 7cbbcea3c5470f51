package phone;

import android.content.Intent;
import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    /** An app that Android has ended gets its first intent again, and would reopen what was tapped then. */
    @Override
    public void onCreate(Bundle savedInstanceState) {
        boolean fromRecents = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (savedInstanceState != null || fromRecents) setIntent(new Intent());
        registerPlugin(PhonePlugin.class);
        super.onCreate(savedInstanceState);
    }
}
