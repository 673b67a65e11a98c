import Capacitor
import UIKit

/// What the pages need of the phone and no published plugin does on every phone.
@objc(PhonePlugin)
public class PhonePlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "PhonePlugin"
    public let jsName = "Phone"
    public let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "printPdf", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "openSettings", returnType: CAPPluginReturnPromise)
    ]

    @objc func printPdf(_ call: CAPPluginCall) {
        let name = call.getString("name") ?? ""
        guard let file = URL(string: call.getString("path") ?? "") else {
            call.reject("File not found")
            return
        }
        DispatchQueue.main.async {
            guard UIPrintInteractionController.canPrint(file), let view = self.bridge?.viewController?.view else {
                call.reject("Printing is not available")
                return
            }
            let info = UIPrintInfo.printInfo()
            info.jobName = name
            let dialog = UIPrintInteractionController.shared
            dialog.printInfo = info
            dialog.printingItem = file
            if UIDevice.current.userInterfaceIdiom == .pad {
                dialog.present(from: view.bounds, in: view, animated: true, completionHandler: nil)
            } else {
                dialog.present(animated: true, completionHandler: nil)
            }
            call.resolve()
        }
    }

    @objc func openSettings(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            if let settings = URL(string: UIApplication.openSettingsURLString) {
                UIApplication.shared.open(settings)
            }
            call.resolve()
        }
    }
}
