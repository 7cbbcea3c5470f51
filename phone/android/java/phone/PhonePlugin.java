package phone;

import android.Manifest;
import android.content.ActivityNotFoundException;
import android.content.ContentResolver;
import android.content.ContentValues;
import android.content.Context;
import android.content.Intent;
import android.content.pm.PackageManager;
import android.content.res.Configuration;
import android.location.Address;
import android.location.Geocoder;
import android.location.LocationManager;
import android.net.Uri;
import android.net.wifi.WifiInfo;
import android.net.wifi.WifiManager;
import android.os.Build;
import android.os.Environment;
import android.provider.MediaStore;
import android.provider.Settings;
import android.util.Base64;
import android.view.WindowManager;
import androidx.core.location.LocationManagerCompat;
import com.getcapacitor.JSArray;
import com.getcapacitor.JSObject;
import com.getcapacitor.PermissionState;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import com.getcapacitor.annotation.PermissionCallback;
import com.getcapacitor.util.PermissionHelper;
import java.io.File;
import java.io.OutputStream;
import java.util.Locale;

/** What no published plugin does. Its face is src/platform/phone/phonePlugin.ts. */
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
        if (getPermissionState("place") == PermissionState.GRANTED || !call.getBoolean("ask", true)) answerWifi(call);
        else requestPermissionForAlias("place", call, "answerWifi");
    }

    @PermissionCallback
    private void answerWifi(PluginCall call) {
        WifiManager manager = (WifiManager) getContext().getApplicationContext().getSystemService(Context.WIFI_SERVICE);
        WifiInfo connection = manager.getConnectionInfo();
        boolean connected = connection != null && !known(connection.getBSSID()).isEmpty();
        String mac = null;
        if (connection != null) mac = call.getBoolean("accessPoint", true) ? connection.getBSSID() : connection.getMacAddress();
        call.resolve(new JSObject().put("name", connected ? connection.getSSID() : "").put("mac", known(mac)));
    }

    private static String known(String reported) {
        return reported == null || reported.equals(WITHHELD_ADDRESS) ? "" : reported;
    }

    /** A rough position counts as allowed: asking again would only offer the exact one. */
    @PluginMethod
    public void placeAccess(PluginCall call) {
        LocationManager manager = (LocationManager) getContext().getSystemService(Context.LOCATION_SERVICE);
        String access = "prompt";
        if (manager == null || !LocationManagerCompat.isLocationEnabled(manager)) access = "off";
        else if (getContext().checkSelfPermission(Manifest.permission.ACCESS_COARSE_LOCATION) == PackageManager.PERMISSION_GRANTED) {
            access = "granted";
        }
        call.resolve(new JSObject().put("access", access));
    }

    /** The geocoder waits for the network, and all plugins share one thread: it gets one of its own. */
    @PluginMethod
    public void address(PluginCall call) {
        new Thread(() -> {
            try {
                Geocoder geocoder = new Geocoder(getContext(), Locale.SIMPLIFIED_CHINESE);
                Address found = geocoder.getFromLocation(call.getDouble("latitude"), call.getDouble("longitude"), 1).get(0);
                JSArray parts = new JSArray();
                for (String part : new String[] {
                    found.getAdminArea(),
                    found.getLocality(),
                    found.getSubLocality(),
                    found.getThoroughfare(),
                    found.getSubThoroughfare(),
                    found.getFeatureName()
                }) {
                    if (part != null) parts.put(part);
                }
                call.resolve(new JSObject().put("parts", parts));
            } catch (Exception problem) {
                call.reject("No address", problem);
            }
        }).start();
    }

    /** The web view's own camera asks for it, and keeps the answer to itself. */
    @PluginMethod
    public void cameraAllowed(PluginCall call) {
        boolean allowed = getContext().checkSelfPermission(Manifest.permission.CAMERA) == PackageManager.PERMISSION_GRANTED;
        call.resolve(new JSObject().put("allowed", allowed));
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
            // a build for Google Play may lack the permission, and then has nothing to set there
            if (PermissionHelper.hasDefinedPermission(getContext(), Manifest.permission.MANAGE_EXTERNAL_STORAGE)) {
                openSettings(Settings.ACTION_MANAGE_APP_ALL_FILES_ACCESS_PERMISSION);
            }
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
        Uri place = null;
        // an exception that leaves a plugin's method ends the app
        try {
            place = album.insert(MediaStore.Images.Media.EXTERNAL_CONTENT_URI, picture);
            try (OutputStream out = album.openOutputStream(place)) {
                out.write(Base64.decode(call.getString("data", ""), Base64.DEFAULT));
            }
            call.resolve();
        } catch (Exception problem) {
            if (place != null) album.delete(place, null, null);
            call.reject("Not saved", problem);
        }
    }

    @PluginMethod
    public void openSettings(PluginCall call) {
        openSettings(Settings.ACTION_APPLICATION_DETAILS_SETTINGS);
        call.resolve();
    }

    /** The web view asks for the size of letters only when it is made. */
    @Override
    protected void handleOnConfigurationChanged(Configuration changed) {
        getBridge().getWebView().getSettings().setTextZoom(Math.round(100 * changed.fontScale));
    }

    /** Of the app's own host the web view opens only the app itself: a stored file would run there as the app. */
    @Override
    public Boolean shouldOverrideLoad(Uri url) {
        if (!getBridge().getHost().equalsIgnoreCase(url.getHost())) return null;
        Uri page = url.buildUpon().clearQuery().fragment(null).build();
        return page.toString().equals(getBridge().getLocalUrl() + "/") ? null : true;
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
