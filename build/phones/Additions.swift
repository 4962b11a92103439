
import WebKit

extension AppDelegate {
    @objc func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    @objc func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
}

class QuvanoViewController: CAPBridgeViewController, WKScriptMessageHandler {
    override func capacitorDidLoad() {
        // The web view's history mirrors the app's pages, so its swipe closes the page on top.
        webView?.allowsBackForwardNavigationGestures = true

        let messages = webView?.configuration.userContentController
        messages?.removeScriptMessageHandler(forName: "bridge")
        messages?.add(self, name: "bridge")
    }

    // Every frame can post to the bridge, also a stranger's web page. Only the app itself may use the phone.
    func userContentController(_ controller: WKUserContentController, didReceive message: WKScriptMessage) {
        guard message.frameInfo.isMainFrame else { return }
        (webView?.navigationDelegate as? WKScriptMessageHandler)?.userContentController(controller, didReceive: message)
    }
}
