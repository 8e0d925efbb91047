namespace Tovan.Engine.Interface;

/// <summary>An element that wants keys. Each press goes to the front one that wants it, and to nobody else.</summary>
public abstract class KeyListener : Component
{
    public List<Key> Keys { get; set; } = [];

    protected override void OnEnabled() => KeyRoad.Add(this);

    protected override void OnDisabled() => KeyRoad.Remove(this);
}
