import Capacitor
import CoreLocation
import Photos
import UIKit

/// What no published plugin does. Its face is src/platform/phone/phonePlugin.ts.
@objc(PhonePlugin)
class PhonePlugin: CAPPlugin, CAPBridgedPlugin {
    let identifier = "PhonePlugin"
    let jsName = "Phone"
    let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "takeShortcut", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "emptyJson", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "placeAccess", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "address", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "saveToAlbum", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "openSettings", returnType: CAPPluginReturnPromise)
    ]

    /// Told by the scene's delegate, possibly before any page is there to ask.
    static var shortcut: String?

    @objc func takeShortcut(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            call.resolve(PhonePlugin.shortcut.map { ["type": $0] } ?? [:])
            PhonePlugin.shortcut = nil
        }
    }

    /// In the phone's language, so only the phone can tell it.
    @objc func emptyJson(_ call: CAPPluginCall) {
        do {
            _ = try JSONSerialization.jsonObject(with: Data(), options: .fragmentsAllowed)
            call.resolve()
        } catch {
            call.resolve(["text": error.localizedDescription])
        }
    }

    @objc func placeAccess(_ call: CAPPluginCall) {
        guard CLLocationManager.locationServicesEnabled() else {
            call.resolve(["access": "off"])
            return
        }
        DispatchQueue.main.async {
            switch CLLocationManager().authorizationStatus {
            case .authorizedAlways, .authorizedWhenInUse: call.resolve(["access": "granted"])
            case .notDetermined: call.resolve(["access": "prompt"])
            default: call.resolve(["access": "refused"])
            }
        }
    }

    @objc func address(_ call: CAPPluginCall) {
        let place = CLLocation(latitude: call.getDouble("latitude") ?? 0, longitude: call.getDouble("longitude") ?? 0)
        CLGeocoder().reverseGeocodeLocation(place, preferredLocale: Locale(identifier: "zh_CN")) { marks, problem in
            guard let found = marks?.first else {
                call.reject(problem?.localizedDescription ?? "No address")
                return
            }
            let parts = [
                found.administrativeArea, found.locality, found.subLocality,
                found.thoroughfare, found.subThoroughfare, found.areasOfInterest?.first
            ]
            call.resolve(["parts": parts.compactMap { $0 }])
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
