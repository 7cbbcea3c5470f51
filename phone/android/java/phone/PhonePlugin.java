package phone;

import android.Manifest;
import android.content.ActivityNotFoundException;
import android.content.ContentResolver;
import android.content.ContentValues;
import android.content.Context;
import android.content.Intent;
import android.net.Uri;
import android.net.wifi.WifiInfo;
import android.net.wifi.WifiManager;
import android.os.Build;
import android.os.Environment;
import android.provider.MediaStore;
import android.provider.Settings;
import android.util.Base64;
import android.view.WindowManager;
import com.getcapacitor.JSObject;
import com.getcapacitor.PermissionState;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import com.getcapacitor.annotation.PermissionCallback;
import java.io.File;
import java.io.IOException;
import java.io.OutputStream;

/** What no published plugin does. Its face is src/platform/phonePlugin.ts. */
@CapacitorPlugin(
    name = "Phone",
    permissions = {
        // Android gives the exact place only to those who ask for both
        @Permission(
            alias = "place",
            strings = { Manifest.permission.ACCESS_COARSE_LOCATION, Manifest.permission.ACCESS_FINE_LOCATION }
        ),
        @Permission(
            alias = "files",
            strings = { Manifest.permission.READ_EXTERNAL_STORAGE, Manifest.permission.WRITE_EXTERNAL_STORAGE }
        )
    }
)
public class PhonePlugin extends Plugin {

    private static final String WITHHELD_ADDRESS = "02:00:00:00:00:00";

    /** Android counts the access point's address as a place. */
    @PluginMethod
    public void wifi(PluginCall call) {
        if (getPermissionState("place") == PermissionState.GRANTED) answerWifi(call);
        else requestPermissionForAlias("place", call, "answerWifi");
    }

    @PermissionCallback
    private void answerWifi(PluginCall call) {
        WifiManager manager = (WifiManager) getContext().getApplicationContext().getSystemService(Context.WIFI_SERVICE);
        WifiInfo connection = manager.getConnectionInfo();
        boolean connected = connection != null && !address(connection.getBSSID()).isEmpty();
        String mac = null;
        if (connection != null) mac = call.getBoolean("accessPoint", true) ? connection.getBSSID() : connection.getMacAddress();
        call.resolve(new JSObject().put("name", connected ? connection.getSSID() : "").put("mac", address(mac)));
    }

    private static String address(String reported) {
        return reported == null || reported.equals(WITHHELD_ADDRESS) ? "" : reported;
    }

    @PluginMethod
    public void keyboardResizes(PluginCall call) {
        int mode = call.getBoolean("on", true)
            ? WindowManager.LayoutParams.SOFT_INPUT_ADJUST_RESIZE
            : WindowManager.LayoutParams.SOFT_INPUT_ADJUST_NOTHING;
        getActivity().runOnUiThread(() -> getActivity().getWindow().setSoftInputMode(mode));
        call.resolve();
    }

    /** From Android 11 on only the system's settings allow it. */
    @PluginMethod
    public void allowFolders(PluginCall call) {
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.R) {
            withFiles(call, "foldersAnswered");
        } else if (Environment.isExternalStorageManager()) {
            call.resolve();
        } else {
            openSettings(Settings.ACTION_MANAGE_APP_ALL_FILES_ACCESS_PERMISSION);
            call.reject("The user has to allow it in the settings", "denied");
        }
    }

    @PermissionCallback
    private void foldersAnswered(PluginCall call) {
        if (getPermissionState("files") == PermissionState.GRANTED) call.resolve();
        else call.reject("Not allowed", "denied");
    }

    @PluginMethod
    public void memoryCard(PluginCall call) {
        JSObject answer = new JSObject();
        for (File own : getContext().getExternalFilesDirs(null)) {
            if (own == null || !Environment.isExternalStorageRemovable(own)) continue;
            answer.put("path", own.getPath().replaceFirst("/Android/.*", ""));
            break;
        }
        call.resolve(answer);
    }

    /** Since Android 10 an app may add to the album without asking. */
    @PluginMethod
    public void saveToAlbum(PluginCall call) {
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q) addToAlbum(call);
        else withFiles(call, "addToAlbum");
    }

    @PermissionCallback
    private void addToAlbum(PluginCall call) {
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q && getPermissionState("files") != PermissionState.GRANTED) {
            call.reject("Not allowed", "denied");
            return;
        }
        ContentValues picture = new ContentValues();
        picture.put(MediaStore.Images.Media.DISPLAY_NAME, String.valueOf(System.currentTimeMillis()));
        picture.put(MediaStore.Images.Media.MIME_TYPE, call.getString("type", "image/jpeg"));
        ContentResolver album = getContext().getContentResolver();
        Uri place = album.insert(MediaStore.Images.Media.EXTERNAL_CONTENT_URI, picture);
        if (place == null) {
            call.reject("No room in the album");
            return;
        }
        try (OutputStream out = album.openOutputStream(place)) {
            out.write(Base64.decode(call.getString("data", ""), Base64.DEFAULT));
            call.resolve();
        } catch (IOException problem) {
            album.delete(place, null, null);
            call.reject(problem.getMessage());
        }
    }

    @PluginMethod
    public void openSettings(PluginCall call) {
        openSettings(Settings.ACTION_APPLICATION_DETAILS_SETTINGS);
        call.resolve();
    }

    private void withFiles(PluginCall call, String next) {
        requestPermissionForAlias("files", call, next);
    }

    /** Some phones lack a screen of their own for a permission; all have the app's. */
    private void openSettings(String screen) {
        Uri app = Uri.parse("package:" + getContext().getPackageName());
        try {
            getActivity().startActivity(new Intent(screen, app));
        } catch (ActivityNotFoundException missing) {
            getActivity().startActivity(new Intent(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, app));
        }
    }
}
