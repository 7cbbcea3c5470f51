import Capacitor
import UIKit
import UserNotifications

@main
class AppDelegate: UIResponder, UIApplicationDelegate {

    /// The scene's window. Plugins that know no scenes still look for it here.
    var window: UIWindow?

    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
}

/// The app's one scene. Info.plist names it, and the storyboard from which the system makes its window.
class SceneDelegate: UIResponder, UIWindowSceneDelegate {

    var window: UIWindow?

    func scene(_ scene: UIScene, willConnectTo session: UISceneSession, options connectionOptions: UIScene.ConnectionOptions) {
        (UIApplication.shared.delegate as? AppDelegate)?.window = window
        PhonePlugin.shortcut = connectionOptions.shortcutItem?.type
        self.scene(scene, openURLContexts: connectionOptions.urlContexts)
        if let tap = connectionOptions.notificationResponse { passOn(tap) }
    }

    /// The notification that has started the app. It waits for the app's bridge, which comes with the view.
    private func passOn(_ tap: UNNotificationResponse) {
        DispatchQueue.main.async {
            guard let app = self.window?.rootViewController as? CAPBridgeViewController else { return }
            app.loadViewIfNeeded()
            app.bridge?.notificationRouter.userNotificationCenter(.current(), didReceive: tap, withCompletionHandler: {})
        }
    }

    func windowScene(_ windowScene: UIWindowScene, performActionFor shortcutItem: UIApplicationShortcutItem, completionHandler: @escaping (Bool) -> Void) {
        PhonePlugin.shortcut = shortcutItem.type
        completionHandler(true)
    }

    func scene(_ scene: UIScene, openURLContexts URLContexts: Set<UIOpenURLContext>) {
        for context in URLContexts {
            _ = ApplicationDelegateProxy.shared.application(UIApplication.shared, open: context.url, options: [:])
        }
    }

    func scene(_ scene: UIScene, continue userActivity: NSUserActivity) {
        _ = ApplicationDelegateProxy.shared.application(UIApplication.shared, continue: userActivity, restorationHandler: { _ in })
    }
}
