namespace Tovan.Engine.Physics;

/// <summary>Hears when an object with a body, colliders or wheels may have moved, so that nobody has to look.</summary>
internal sealed class PhysicsNode(Transform transform) : IPoseListener
{
    private bool _isListed;

    public Transform Transform { get; } = transform;

    public Body? Body { get; set; }

    public List<BodyPart> Parts { get; } = [];

    public static PhysicsNode Of(SceneObject owner) => (PhysicsNode)(owner.Transform.PoseListener ??= new PhysicsNode(owner.Transform));

    public void OnPoseStale()
    {
        if (!_isListed)
        {
            _isListed = true;
            Simulation.Moved.Add(this);
        }
    }

    /// <summary>Every listed node must be read here: an unread pose tells of no further change.</summary>
    public void Follow()
    {
        _isListed = false;
        _ = Transform.LocalToWorld;
        if (Body)
        {
            Body.FollowNode();
        }

        foreach (BodyPart part in Parts)
        {
            part.FollowNode();
        }
    }
}
