using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Motion;

/// <summary>A short film of the scene: leads its subject, most often a virtual camera, through keys.</summary>
public sealed class Timeline : Component
{
    private float _duration;
    private double _time;
    private Matrix4x4 _frame;
    private Quaternion _frameTurn;
    private VirtualCamera? _lens;
    private Camera? _camera;

    /// <summary>What is moved; the timeline's own object needs none.</summary>
    public Transform? Subject { get; set; }

    /// <summary>What the subject keeps in view, in place of the turns of the keys.</summary>
    public Transform? LookAt { get; set; }

    /// <summary>In the order of their times.</summary>
    public List<TimelineKey> Keys { get; set; } = [];

    /// <summary>Seconds; without one of its own up to the last key.</summary>
    public float Duration
    {
        get => _duration > 0 ? _duration : Keys.Count == 0 ? 0 : Keys[^1].At;
        set => _duration = value;
    }

    public bool PlaysOnActivation { get; set; } = true;

    /// <summary>Stays at the end until it is stopped; else it ends by itself.</summary>
    public bool HoldsLastFrame { get; set; }

    /// <summary>Runs on while game time stands still.</summary>
    public bool IsUnscaled { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Seconds from the start; setting shows that moment at once.</summary>
    [Transient]
    public double Time
    {
        get => _time;
        set
        {
            _time = Math.Clamp(value, 0, Duration);
            Show();
        }
    }

    /// <summary>It came to its end (also when it holds the last frame) or was stopped.</summary>
    public event Action<Timeline>? Stopped;

    /// <summary>From where it stands; from the start when it had come to its end.</summary>
    public void Play()
    {
        if (_time >= Duration)
        {
            _time = 0;
        }

        IsPlaying = true;
        Show();
    }

    /// <summary>Back to the start.</summary>
    public void Stop()
    {
        _time = 0;
        End();
    }

    internal void Advance()
    {
        if (!IsPlaying)
        {
            return;
        }

        _time = Math.Min(Duration, _time + (IsUnscaled ? Clock.UnscaledDeltaTime : Clock.DeltaTime));
        Show();
        if (_time >= Duration)
        {
            if (!HoldsLastFrame)
            {
                _time = 0;
            }

            End();
        }
    }

    protected override void OnEnabled()
    {
        MotionLoop.Add(this);
        if (PlaysOnActivation)
        {
            _time = 0;
            Play();
        }
    }

    protected override void OnDisabled()
    {
        MotionLoop.Remove(this);
        Stop();
    }

    private void End()
    {
        if (IsPlaying)
        {
            IsPlaying = false;
            Guard.Tell(Stopped, listener => listener(this));
        }
    }

    private void Show()
    {
        if (Keys.Count == 0)
        {
            return;
        }

        // Moving itself, the timeline's object cannot be the frame of its own keys: its parent is.
        Transform? frame = Subject ? Transform : Transform.Parent;
        _frame = frame ? frame.LocalToWorld : Matrix4x4.Identity;
        _frameTurn = frame ? frame.Rotation : Quaternion.Identity;
        float time = (float)_time;
        int next = 0;
        while (next < Keys.Count && Keys[next].At <= time)
        {
            next++;
        }

        TimelineKey from = Keys[Math.Max(0, next - 1)];
        TimelineKey to = Keys[Math.Min(next, Keys.Count - 1)];
        float part = to.At > from.At ? (time - from.At) / (to.At - from.At) : 0;
        float gentle = part * part * (3 - (2 * part));
        Transform subject = Subject ? Subject : Transform;
        Vector3 place = Between(Math.Max(0, next - 1), Math.Min(next, Keys.Count - 1), part);
        Quaternion turn = _frameTurn * Rotations.Slerp(from.Turn, to.Turn, gentle);
        subject.SetPose(place, turn);
        if (LookAt)
        {
            subject.LookAt(LookAt.Position);
        }

        if (from.FieldOfView > 0 && to.FieldOfView > 0)
        {
            SetLens(subject, MathEx.Lerp(LensOf(from), LensOf(to), gentle));
        }
    }

    private static float LensOf(TimelineKey key) =>
        key.KeepsWidth && Camera.Main is { } main ? VirtualCamera.KeepWidth(key.FieldOfView, main.Aspect) : key.FieldOfView;

    private void SetLens(Transform subject, float fieldOfView)
    {
        _lens = _lens ? _lens : subject.GetComponent<VirtualCamera>();
        _camera = _camera ? _camera : subject.GetComponent<Camera>();
        if (_lens)
        {
            _lens.FieldOfView = fieldOfView;
        }

        if (_camera)
        {
            _camera.FieldOfView = fieldOfView;
        }
    }

    /// <summary>In the world.</summary>
    private Vector3 PlaceOf(int key) =>
        Keys[key].Anchor is { IsDestroyed: false } anchor ? anchor.Position : Vector3.Transform(Keys[key].Place, _frame);

    /// <summary>Smooth through all keys, with the speed that their times ask for.</summary>
    private Vector3 Between(int from, int to, float t)
    {
        float span = Keys[to].At - Keys[from].At;
        Vector3 leave = Speed(from) * span;
        Vector3 arrive = Speed(to) * span;
        float t2 = t * t;
        float t3 = t2 * t;
        return (PlaceOf(from) * ((2 * t3) - (3 * t2) + 1)) + (leave * (t3 - (2 * t2) + t))
            + (PlaceOf(to) * ((3 * t2) - (2 * t3))) + (arrive * (t3 - t2));
    }

    private Vector3 Speed(int key)
    {
        if (key == 0 || key == Keys.Count - 1)
        {
            return default;
        }

        float span = Keys[key + 1].At - Keys[key - 1].At;
        return span > 0 ? (PlaceOf(key + 1) - PlaceOf(key - 1)) / span : default;
    }
}
