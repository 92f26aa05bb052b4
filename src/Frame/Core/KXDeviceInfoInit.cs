namespace Ostrel.Frame.Core;

/// <summary>What the game knows of single models of devices.</summary>
public static class KXDeviceInfoInit
{
    public static void Init(DeviceInfo device)
    {
        device.DefaultClass = DeviceInfo.PerformanceClass.Hi;
        device.SetDeviceClass(
            DeviceInfo.PerformanceClass.Low,
            "iPhone4S", "iPadMini1Gen", "iPodTouch5Gen", "iPhone5", "iPad2Gen", "iPad3Gen", "iPad4Gen");
        device.DetectClass();
    }
}
