import Capacitor
import UIKit
import UserNotifications

/// The window of the app. The shell listens for links at the app itself, where none arrive once there are scenes.
class SceneDelegate: UIResponder, UIWindowSceneDelegate {

    var window: UIWindow?

    func scene(_ scene: UIScene, willConnectTo session: UISceneSession, options connectionOptions: UIScene.ConnectionOptions) {
        open(connectionOptions.urlContexts)
        connectionOptions.userActivities.forEach(resume)
        // Started by a tap on a message, which the pages may be too late to hear of.
        if connectionOptions.notificationResponse != nil {
            UNUserNotificationCenter.current().removeAllDeliveredNotifications()
        }
    }

    func scene(_ scene: UIScene, openURLContexts URLContexts: Set<UIOpenURLContext>) {
        open(URLContexts)
    }

    func scene(_ scene: UIScene, continue userActivity: NSUserActivity) {
        resume(userActivity)
    }

    private func open(_ links: Set<UIOpenURLContext>) {
        for link in links {
            _ = ApplicationDelegateProxy.shared.application(UIApplication.shared, open: link.url)
        }
    }

    private func resume(_ activity: NSUserActivity) {
        _ = ApplicationDelegateProxy.shared.application(UIApplication.shared, continue: activity, restorationHandler: { _ in })
    }

}
