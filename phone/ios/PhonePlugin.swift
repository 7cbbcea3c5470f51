import Capacitor
import Photos
import UIKit

/// What no published plugin does. Its face is src/platform/phonePlugin.ts.
@objc(PhonePlugin)
class PhonePlugin: CAPPlugin, CAPBridgedPlugin {
    let identifier = "PhonePlugin"
    let jsName = "Phone"
    let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "takeShortcut", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "saveToAlbum", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "openSettings", returnType: CAPPluginReturnPromise)
    ]

    /// Told by the app's delegate, possibly before any page is there to ask.
    static var shortcut: String?

    @objc func takeShortcut(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            call.resolve(PhonePlugin.shortcut.map { ["type": $0] } ?? [:])
            PhonePlugin.shortcut = nil
        }
    }

    @objc func saveToAlbum(_ call: CAPPluginCall) {
        guard let picture = Data(base64Encoded: call.getString("data") ?? "") else {
            call.reject("Not a picture")
            return
        }
        PHPhotoLibrary.requestAuthorization(for: .addOnly) { answer in
            guard answer == .authorized || answer == .limited else {
                call.reject("Not allowed", "denied")
                return
            }
            PHPhotoLibrary.shared().performChanges({
                PHAssetCreationRequest.forAsset().addResource(with: .photo, data: picture, options: nil)
            }, completionHandler: { saved, problem in
                if saved {
                    call.resolve()
                } else {
                    call.reject(problem?.localizedDescription ?? "Not saved")
                }
            })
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

class PhoneViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(PhonePlugin())
    }
}
