using System.Numerics;
using SceneToolkit;
using Tovan.Engine;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Chooses from where the garage is seen.</summary>
public sealed class GarageCamera : Component
{
    private static readonly Dictionary<string, CameraViewMode> s_names = new()
    {
        ["middle_Main Camera"] = CameraViewMode.Middle,
        ["right_Main Camera"] = CameraViewMode.Right,
        ["dajia_Camera"] = CameraViewMode.DajiaMiddle,
        ["dajia_rightCamera"] = CameraViewMode.DajiaRight,
        ["right_UI"] = CameraViewMode.Ranking,
        ["right_UI_dajiao"] = CameraViewMode.RankingBig,
        ["wheelConfig_front"] = CameraViewMode.WheelConfigFront,
        ["wheelConfig_back"] = CameraViewMode.WheelConfigBack,
        ["wheelConfig_all"] = CameraViewMode.WheelConfigAll,
    };

    private readonly Dictionary<CameraViewMode, VirtualCamera> _cameras = [];
    private bool _isMirrored;

    public enum CameraViewMode
    {
        None = 0,
        Middle = 1,
        Right = 2,
        DajiaMiddle = 3,
        DajiaRight = 4,
        Ranking = 5,
        RankingBig = 6,
        WheelConfigFront = 7,
        WheelConfigBack = 8,
        WheelConfigAll = 9,
    }

    /// <summary>None as long as nothing is seen.</summary>
    public static GarageCamera? OfMainCamera() => Global.MainCamera?.SceneObject.GetOrAddComponent<GarageCamera>();

    /// <summary>The next screen looks for the views of its own scene.</summary>
    public static void Leave()
    {
        foreach (GarageCamera rig in SceneObject.FindComponents<GarageCamera>(includeInactive: true).ToArray())
        {
            DestroyNow(rig);
        }
    }

    /// <summary>Only that one; a view that the scene lacks switches all of them off.</summary>
    public void ShowCameraView(CameraViewMode mode)
    {
        Mirror(UIUtils.IsCurLangArbic());
        foreach ((CameraViewMode known, VirtualCamera camera) in _cameras)
        {
            camera.SceneObject.SetActive(known == mode);
        }
    }

    protected override void OnDestroyed() => Mirror(false);

    /// <summary>Where one reads from right to left, the texts stand on the other side of the car. The turntable is in the middle of the scene.</summary>
    private void Mirror(bool isMirrored)
    {
        if (_isMirrored == isMirrored)
        {
            return;
        }

        _isMirrored = isMirrored;
        foreach (VirtualCamera camera in _cameras.Values)
        {
            if (camera)
            {
                camera.Transform.LocalPosition *= new Vector3(-1, 1, 1);
                camera.Transform.LocalEulerAngles *= new Vector3(1, -1, -1);
            }
        }
    }

    protected override void OnCreated()
    {
        foreach (VirtualCamera camera in SceneObject.FindComponents<VirtualCamera>(includeInactive: true))
        {
            if (s_names.TryGetValue(camera.Name, out CameraViewMode mode))
            {
                _cameras[mode] = camera;
            }
        }
    }
}
