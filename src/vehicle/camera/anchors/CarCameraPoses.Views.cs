using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <content>Where a rig has to stand so that its camera shows one of the views.</content>
public sealed partial class CarCameraPoses
{
    private static readonly int s_solidMask = Layers.Mask("Ground", "Building");

    private float _observerTimer;
    private int? _observerIndex;

    /// <summary>Forgets where the views were: the next one begins afresh.</summary>
    public void CutCamera()
    {
        _lastFollowOffset = null;
        _lastCentreOffset = default;
        ROZU_LastRollAngle = 0;
        _moviePoint = null;
        _movieIndex = -1;
        _observerTimer = 0;
    }

    /// <summary>As <see cref="GetPersonCameraPos"/>, turned by what the player drags; for views that trail the car.</summary>
    /// <param name="mouseOffsetAngle">Degrees: about the upright axis, then up.</param>
    /// <param name="mouseOffsetAngleLerp">Per second; 0 follows the hand at once.</param>
    public TranPosRot GetPersonCameraPosWhenMouseOffset(
        UseFirstPersonCamera useFirstPersonCamera, in (Vector3 Position, Quaternion Rotation) defaultTranInfo, CameraData? data, Vector3 centerOffset,
        Vector2 posOffset, Quaternion rotOffset, Action? cutCamera, Vector2 mouseOffsetAngle, Vector2 mouseOffsetAngleLerp)
    {
        if (FollowPlace(useFirstPersonCamera) is { } place && data is CameraData_ROZU settings && mouseOffsetAngle.LengthSquared() > 1e-10f && _lastFollowOffset is { } last)
        {
            return Place(Orbit(settings, place.LocalPosition.Length(), last, centerOffset, mouseOffsetAngle, mouseOffsetAngleLerp), defaultTranInfo);
        }

        LetOrbitGo();
        return GetPersonCameraPos(useFirstPersonCamera, defaultTranInfo, data, centerOffset, posOffset, rotOffset, cutCamera);
    }

    /// <summary>The pose of the rig's root for a view; the empty one when the car or the preset lacks what the view needs.</summary>
    /// <param name="defaultTranInfo">The camera within its rig.</param>
    /// <param name="centerOffset">In the car's axes, or in those of the place on it.</param>
    /// <param name="posOffset">Degrees that a trailing view is turned and raised by.</param>
    /// <param name="rotOffset">Turns a trailing camera last.</param>
    /// <param name="cutCamera">Called when the view jumps.</param>
    public TranPosRot GetPersonCameraPos(
        UseFirstPersonCamera useFirstPersonCamera, in (Vector3 Position, Quaternion Rotation) defaultTranInfo, CameraData? data, Vector3 centerOffset,
        Vector2 posOffset, Quaternion rotOffset, Action? cutCamera)
    {
        (Vector3 Position, Quaternion Rotation)? view = (useFirstPersonCamera, data) switch
        {
            (UseFirstPersonCamera.ROZUCameraPos_1 or UseFirstPersonCamera.ROZUCameraPos_2, CameraData_ROZU settings)
                when FollowPlace(useFirstPersonCamera) is { } place => Trail(settings, place.LocalPosition.Length(), centerOffset, posOffset, rotOffset),
            (UseFirstPersonCamera.MovieMobileCameraPos, CameraData_Movie settings) when MovieMobileCameraPos => Film(settings, MovieMobileCameraPos, centerOffset, cutCamera),
            (UseFirstPersonCamera.MovieFixedCameraPos, CameraData_Movie settings) when MovieFixedCameraPos => Film(settings, MovieFixedCameraPos, centerOffset, cutCamera),
            (UseFirstPersonCamera.ObserverCameraArray, CameraData_Observer settings) => Ride(ObserverPlace(settings), centerOffset),
            _ => Ride(FixedPlace(useFirstPersonCamera), centerOffset),
        };
        return view is { } found ? Place(found, defaultTranInfo) : new TranPosRot();
    }

    private Transform? FixedPlace(UseFirstPersonCamera view) => view switch
    {
        UseFirstPersonCamera.FirstPersonCameraPos => FirstPersonCameraPos,
        UseFirstPersonCamera.RearSideCameraPos => RearSideCameraPos,
        UseFirstPersonCamera.HoodCameraPos => HoodCameraPos,
        UseFirstPersonCamera.WheelConfigCameraType_RightBoth => GetCarConfigCamera(WheelConfigCameraType.RightBoth),
        UseFirstPersonCamera.WheelConfigCameraType_RightFront => GetCarConfigCamera(WheelConfigCameraType.RightFront),
        UseFirstPersonCamera.WheelConfigCameraType_RightRear => GetCarConfigCamera(WheelConfigCameraType.RightRear),
        UseFirstPersonCamera.WheelConfigCameraType_LeftBoth => GetCarConfigCamera(WheelConfigCameraType.LeftBoth),
        UseFirstPersonCamera.WheelConfigCameraType_LeftFront => GetCarConfigCamera(WheelConfigCameraType.LeftFront),
        UseFirstPersonCamera.WheelConfigCameraType_LeftRear => GetCarConfigCamera(WheelConfigCameraType.LeftRear),
        _ => null,
    };

    private Transform? FollowPlace(UseFirstPersonCamera view)
    {
        Transform? place = view switch
        {
            UseFirstPersonCamera.ROZUCameraPos_1 => ROZUCameraPos_1,
            UseFirstPersonCamera.ROZUCameraPos_2 => ROZUCameraPos_2,
            _ => null,
        };
        return place && _car ? place : null;
    }

    private Transform? ObserverPlace(CameraData_Observer settings)
    {
        if (ObserverCameraArray.Length == 0)
        {
            return null;
        }

        _observerTimer += Clock.DeltaTime;
        if (_observerIndex is null || _observerTimer >= settings.observerTime)
        {
            _observerIndex = RandomSource.Shared.Range(0, ObserverCameraArray.Length);
            _observerTimer = 0;
        }

        return ObserverCameraArray[Math.Min(_observerIndex.Value, ObserverCameraArray.Length - 1)];
    }

    private static (Vector3 Position, Quaternion Rotation)? Ride(Transform? place, Vector3 offset) =>
        place ? (place.Position + place.TransformDirection(offset), place.Rotation) : null;

    /// <summary>The root of a rig whose camera is to stand there.</summary>
    private static TranPosRot Place((Vector3 Position, Quaternion Rotation) view, in (Vector3 Position, Quaternion Rotation) inRig)
    {
        (Vector3 position, Quaternion rotation) = ArtTool.GetParTranInfo(view.Position, inRig.Position, view.Rotation, inRig.Rotation);
        return new TranPosRot(position, Quaternion.Normalize(rotation));
    }
}
