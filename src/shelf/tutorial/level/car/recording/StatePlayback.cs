/*
 * Lets a timeline move a car's view while the car itself is out of action. Play makes the body
 * kinematic, takes the control away and can switch on a camera that follows the view; Stop gives
 * body and control back and hides the camera.
 */
using Tovan.Engine;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.Tutorial;

/// <summary>Leads a car's look along a timeline, without any driving.</summary>
public sealed class StatePlayback : Component
{
    public Timeline? clip;
    public CarController car = null!;

    /// <summary>Follows the car meanwhile.</summary>
    public VirtualCamera? playbackCamera;

    public bool enableCamera;

    /// <summary>
    /// The control taken from the car by Play, kept for Stop to return.
    /// </summary>
    private ICarControl? _originControl;

    public bool IsPlaying => clip.OrNone() is { IsPlaying: true };

    public void Play()
    {
        // A second Play while one is running would store the null control and lose the real one.
        if (clip.OrNone() is not { } way || car.CarView.OrNone() is not { } view || IsPlaying)
        {
            return;
        }

        way.Subject = view.Transform;
        // A kinematic body is not moved by forces while the timeline leads the view.
        car.RB.IsKinematic = true;
        way.Play();
        (_originControl, car.CarControl) = (car.CarControl, null);
        if (playbackCamera.OrNone() is { } camera)
        {
            camera.SceneObject.SetActive(enableCamera);
            camera.Transform.SetParent(view.Transform);
        }
    }

    public void Stop()
    {
        if (!IsPlaying)
        {
            return;
        }

        clip!.Stop();
        car.RB.IsKinematic = false;
        car.CarControl = _originControl;
        playbackCamera.OrNone()?.SceneObject.SetActive(false);
    }

    protected override void OnCreated() => playbackCamera.OrNone()?.SceneObject.SetActive(false);
}
