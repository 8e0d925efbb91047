using System.Reflection;

namespace Tovan.Engine.Motion;

/// <summary>Plays the clips of a sheet on its object and those below, one at a time.</summary>
/// <remarks>
/// A state without a clip shows everything as it was laid out and is over at once, with all signals that are owed to the
/// components beside it. So screens open and flows go on whatever the content holds.
/// </remarks>
public sealed class Animator : Component
{
    private readonly List<AnimatedNode> _nodes = [];
    private readonly Dictionary<string, int> _values = [];
    private AnimatedNode?[] _trackNodes = [];
    private AnimationClip? _clip;
    private float _time;
    private int _signalsGiven;
    private bool _isOver = true;
    private bool _wasPaused;

    /// <summary>The clips; none is fine.</summary>
    public AnimationSheet? Sheet { get; set; }

    /// <summary>0 freezes the picture, 1 is the clip's own pace.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Runs on while game time stands still.</summary>
    public bool IsUnscaled { get; set; }

    /// <summary>The name of what plays or played last, with or without a clip.</summary>
    [Transient]
    public string State { get; private set; } = "";

    /// <summary>Seconds, right from the call that began the state; 0 when it has no clip.</summary>
    public float CurrentLength => _clip is null ? 0 : _clip.Length;

    /// <summary>Still moving, or frozen on its way.</summary>
    public bool IsPlaying => !_isOver;

    /// <summary>Every call that a clip makes, by the name of the method.</summary>
    public event Action<string>? Signalled;

    /// <summary>Plays a state from its beginning; without a name the current one again.</summary>
    public void Play(string? state = null)
    {
        State = state ?? State;
        _clip = Sheet ? Sheet.Find(State) : null;
        _time = 0;
        _signalsGiven = 0;
        _isOver = false;
        BindTracks();
        Show();
    }

    /// <summary>Starts the state of this name.</summary>
    public void SetTrigger(string name) => Play(name);

    /// <summary>On: the state of this name. Off: the state "!name", without one the first.</summary>
    public void SetBool(string name, bool value)
    {
        if (GetBool(name) != value)
        {
            _values[name] = value ? 1 : 0;
            Follow(value ? name : "!" + name, orFirst: !value);
        }
    }

    public bool GetBool(string name) => GetInt(name) != 0;

    /// <summary>The state of the name with the number behind it, such as "lv3"; without one the current state stays.</summary>
    public void SetInt(string name, int value)
    {
        if (GetInt(name) != value || !_values.ContainsKey(name))
        {
            _values[name] = value;
            Follow(name + value, orFirst: false);
        }
    }

    public int GetInt(string name) => _values.GetValueOrDefault(name);

    /// <summary>As if just switched on: all values forgotten, the first state from its beginning.</summary>
    public void ResetToFirst()
    {
        _values.Clear();
        Play(Sheet && Sheet.Clips.Count > 0 ? Sheet.Clips[0].Name : "");
    }

    internal void Advance()
    {
        if (_isOver || Speed == 0)
        {
            return;
        }

        AnimationClip? clip = _clip;
        if (clip is null)
        {
            _isOver = true;
            GiveOwedSignals();
            return;
        }

        _time += (IsUnscaled ? Clock.UnscaledDeltaTime : Clock.DeltaTime) * Speed;
        float length = clip.Length;
        bool isThrough = _time >= length;
        float shown = isThrough ? length : _time;
        Show(shown);
        GiveSignals(clip, shown);
        if (!isThrough || !ReferenceEquals(clip, _clip) || _time < length)
        {
            // A signal may have begun another state, or this one again.
            return;
        }

        if (clip.Loops && length > 0)
        {
            _time %= length;
            _signalsGiven = 0;
            return;
        }

        _isOver = true;
        GiveOwedSignals();
        if (_isOver && clip.Next.Length > 0)
        {
            Play(clip.Next);
        }
    }

    protected override void OnEnabled()
    {
        MotionLoop.Add(this);
        if (!_wasPaused)
        {
            ResetToFirst();
        }

        _wasPaused = false;
    }

    protected override void OnDisabled()
    {
        // Its own switch only pauses; an object that is switched off and on starts anew.
        _wasPaused = !Enabled;
        MotionLoop.Remove(this);
        if (!_wasPaused)
        {
            // Left as it was laid out: a copy made meanwhile must not take a picture of the clip for its rest.
            _clip = null;
            _isOver = true;
            Show();
        }
    }

    private void Follow(string state, bool orFirst)
    {
        if (!Sheet)
        {
            return;
        }

        if (Sheet.Find(state) is not null)
        {
            Play(state);
        }
        else if (orFirst && Sheet.Clips.Count > 0)
        {
            Play(Sheet.Clips[0].Name);
        }
    }

    private void BindTracks()
    {
        int count = _clip?.Tracks.Count ?? 0;
        if (_trackNodes.Length < count)
        {
            _trackNodes = new AnimatedNode[count];
        }

        for (int i = 0; i < count; i++)
        {
            string path = _clip!.Tracks[i].Node;
            Transform? node = path.Length == 0 ? Transform : Transform.Find(path);
            _trackNodes[i] = node ? UseNode(node) : null;
        }
    }

    private AnimatedNode UseNode(Transform node)
    {
        foreach (AnimatedNode known in _nodes)
        {
            if (ReferenceEquals(known.Node, node))
            {
                return known;
            }
        }

        AnimatedNode added = new(node);
        _nodes.Add(added);
        return added;
    }

    private void Show(float time = 0)
    {
        foreach (AnimatedNode node in _nodes)
        {
            node.Clear();
        }

        if (_clip is { } clip)
        {
            for (int i = 0; i < clip.Tracks.Count; i++)
            {
                _trackNodes[i]?.Set(clip.Tracks[i].Property, clip.Tracks[i].Curve.Evaluate(time));
            }
        }

        foreach (AnimatedNode node in _nodes)
        {
            node.Apply();
        }
    }

    private void GiveSignals(AnimationClip clip, float upTo)
    {
        // In the order of the file, which is that of their times.
        while (ReferenceEquals(clip, _clip) && _signalsGiven < clip.Signals.Count && clip.Signals[_signalsGiven].At <= upTo)
        {
            Call(clip.Signals[_signalsGiven++].Call);
        }
    }

    private void Call(string method)
    {
        for (int i = 0; i < SceneObject.Components.Count; i++)
        {
            Component component = SceneObject.Components[i];
            if (component.GetType().GetMethod(method, BindingFlags.Instance | BindingFlags.Public, []) is { } found)
            {
                Guard.Run(found.CreateDelegate<Action>(component));
            }
        }

        Guard.Tell(Signalled, listener => listener(method));
    }

    private void GiveOwedSignals()
    {
        string state = State;
        for (int i = 0; i < SceneObject.Components.Count; i++)
        {
            foreach (MethodInfo method in ClipCalls.Of(SceneObject.Components[i].GetType()))
            {
                bool isGiven = _clip is not null && _clip.Signals.Exists(s => s.Call == method.Name);
                if (!isGiven && method.GetCustomAttribute<CalledByClipAttribute>()!.IsOwedBy(state))
                {
                    Guard.Run(method.CreateDelegate<Action>(SceneObject.Components[i]));
                    Guard.Tell(Signalled, listener => listener(method.Name));
                }
            }
        }
    }
}
