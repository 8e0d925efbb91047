using System.Collections;
using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Plans the one reminder that the system shows while the game is closed.</summary>
public static class NotifyMgr
{
    private static SceneObject? _notifyGo;
    private static NotifyMono? _notifyMono;
    private static NotifyInfo? _notifyInfo;
    private static bool _init;

    /// <summary>None until the player has answered the question for permission.</summary>
    public static NotifyGenerater? Notifyer { get; private set; }

    /// <summary>Works once; until the permission is answered, the last reminder given counts.</summary>
    public static void Init(NotifyInfo notifyInfo)
    {
        if (_init)
        {
            return;
        }

        if (!_notifyMono)
        {
            _notifyGo = new SceneObject("NotifyMono");
            _notifyMono = _notifyGo.AddComponent<NotifyMono>();
            EngineObject.KeepAcrossScenes(_notifyGo);
        }

        _notifyInfo = notifyInfo;
        RequestNotifyPermission();
    }

    public static void RunNotify() => GenerateIntervalNotify(_notifyInfo!);

    public static void GenerateIntervalNotify(NotifyInfo info) => Notifyer?.GenerateIntervalNotify(info);

    public static void GenerateCalendarNotify(NotifyInfo info) => Notifyer?.GenerateCalendarNotify(info);

    public static void RequestNotifyPermission() => _notifyMono!.StartRoutine(AwaitPermission());

    /// <summary>Whatever the answer, the reminder is handed over; refused, the system does not show it.</summary>
    private static IEnumerator AwaitPermission()
    {
        while (LocalNotifications.IsPermissionPending)
        {
            yield return null;
        }

        Notifyer = new AndroidNotifyGenerater();
        _init = true;
        RunNotify();
    }
}
