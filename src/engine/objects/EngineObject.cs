namespace Tovan.Engine;

/// <summary>The root of all that can be destroyed: once it is, it equals none in every test, wherever a reference is kept.</summary>
/// <remarks>Test with <c>==</c>, <c>!=</c> or as a bool. <c>?.</c>, <c>??</c> and <c>is null</c> do not see that an object was destroyed.</remarks>
public abstract class EngineObject
{
    private static int s_lastId;

    protected EngineObject() => Id = Interlocked.Increment(ref s_lastId);

    /// <summary>Unique within the process, never used again.</summary>
    public int Id { get; }

    public virtual string Name { get; set; } = "";

    /// <summary>True once destruction has taken effect.</summary>
    public bool IsDestroyed { get; internal set; }

    /// <summary>Marked for the end of this frame: still there for its children's count, but layouts, lists, drawing and hit tests pass it over.</summary>
    public bool IsDying { get; internal set; }

    public static bool operator ==(EngineObject? a, EngineObject? b) => ReferenceEquals(Living(a), Living(b));

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public static implicit operator bool([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] EngineObject? value) => Living(value) is not null;

    /// <summary>By identity, destroyed or not, so that collections find and drop the very object they hold.</summary>
    public sealed override bool Equals(object? obj) => ReferenceEquals(this, obj);

    public sealed override int GetHashCode() => Id;

    public override string ToString() => IsDestroyed ? "none" : $"{Name} ({GetType().Name})";

    /// <summary>Destroys a scene object with its subtree, or one component, at the end of the frame or after <paramref name="delaySeconds"/> of game time.</summary>
    public static void Destroy(EngineObject? target, float delaySeconds = 0)
    {
        if (target)
        {
            DestroyQueue.Add(target, delaySeconds);
        }
    }

    /// <summary>Destroys at once, for callers that ask again within the same frame.</summary>
    public static void DestroyNow(EngineObject? target)
    {
        if (target)
        {
            target.DestroySelf();
        }
    }

    /// <summary>Lets the object survive the load of a new scene. Works on roots; a child is moved out to become one.</summary>
    public static void KeepAcrossScenes(EngineObject? target)
    {
        SceneObject? owner = target is Component component ? component.SceneObject : target as SceneObject;
        if (owner)
        {
            owner.Transform.SetParent(null, keepWorldPose: true);
            owner.MoveToScene(Scenes.Survivors);
        }
    }

    /// <summary>The actual destruction. Assets that hold nothing of the scene only need the mark.</summary>
    internal virtual void DestroySelf()
    {
        IsDestroyed = true;
        OnReleased();
    }

    /// <summary>For assets: give back what lies outside the managed heap.</summary>
    protected virtual void OnReleased()
    {
    }

    private static EngineObject? Living(EngineObject? value) => value is null || value.IsDestroyed ? null : value;
}
