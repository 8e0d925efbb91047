using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Motion;

/// <summary>Leads a camera after the live virtual camera, with a soft way over when that changes. The main camera gets one by itself.</summary>
/// <remarks>It acts after the rigs, which move in late callbacks, and before those of a later order, which read the final view.</remarks>
[CallbackOrder(Late = 50)]
public sealed class CameraBrain : Component
{
    /// <summary>Metres. Over a longer way the camera would race through hills, and show for a moment what it has left.</summary>
    private const float FarthestBlend = 150;

    private static bool s_isInstalled;

    private Camera? _camera;
    private VirtualCamera? _from;
    private Vector3 _fromPlace;
    private Quaternion _fromTurn;
    private float _fromFieldOfView;
    private float _blendSeconds;
    private float _blended;

    /// <summary>Seconds from one virtual camera to the next.</summary>
    public float BlendSeconds { get; set; } = 0.7f;

    public CameraBlends? CustomBlends { get; set; }

    /// <summary>What the camera shows or blends to.</summary>
    public VirtualCamera? Shown { get; private set; }

    public bool IsBlending => _blended < _blendSeconds;

    /// <summary>The next frame shows the live virtual camera itself, however far away it is.</summary>
    public void Cut()
    {
        Shown = null;
        _blended = _blendSeconds = 0;
    }

    internal static void Install()
    {
        if (!s_isInstalled)
        {
            s_isInstalled = true;
            FrameLoop.AddHook(FramePhase.Motion, GiveToMainCamera, order: 100);
        }
    }

    protected override void OnLateFrame()
    {
        _camera = _camera ? _camera : GetComponent<Camera>();
        VirtualCamera? live = VirtualCamera.Live;
        if (!_camera || !live)
        {
            // The last view stays; whoever comes next is not blended to from a place of long ago.
            Shown = null;
            return;
        }

        if (live != Shown)
        {
            BeginBlend(live);
        }

        Vector3 place = live.Transform.Position;
        Quaternion turn = live.Transform.Rotation;
        float fieldOfView = live.FieldOfViewIn(_camera.Aspect);
        if (IsBlending)
        {
            _blended += Clock.UnscaledDeltaTime;
            if (_from)
            {
                // It may still drive on with its car.
                _fromPlace = _from.Transform.Position;
                _fromTurn = _from.Transform.Rotation;
            }

            float part = MathEx.Clamp01(_blended / _blendSeconds);
            part = part * part * (3 - (2 * part));
            place = Vector3.Lerp(_fromPlace, place, part);
            turn = Rotations.Slerp(_fromTurn, turn, part);
            fieldOfView = MathEx.Lerp(_fromFieldOfView, fieldOfView, part);
        }

        _camera.Transform.SetPose(place, turn);
        _camera.FieldOfView = fieldOfView;
        _camera.Near = live.Near;
        _camera.Far = live.Far;
        _camera.Subject = live.Subject;
    }

    private static void GiveToMainCamera()
    {
        if (VirtualCamera.Live && Camera.Main is { } main)
        {
            main.SceneObject.GetOrAddComponent<CameraBrain>();
        }
    }

    private void BeginBlend(VirtualCamera live)
    {
        // From the middle of another blend the way starts where the camera is.
        _from = IsBlending ? null : Shown;
        _fromPlace = _camera!.Transform.Position;
        _fromTurn = _camera.Transform.Rotation;
        _fromFieldOfView = _camera.FieldOfView;
        bool isCut = !Shown || Vector3.Distance(_fromPlace, live.Transform.Position) > FarthestBlend;
        _blendSeconds = isCut ? 0 : (CustomBlends ? CustomBlends.Find(Shown!.Name, live.Name) : null) ?? BlendSeconds;
        _blended = 0;
        Shown = live;
    }
}
