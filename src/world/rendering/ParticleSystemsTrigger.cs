using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

/// <summary>Plays effects when the player's car drives into its sphere.</summary>
public sealed class ParticleSystemsTrigger : Component
{
    public ParticleEmitter[] particleSystems { get; set; } = [];

    protected override void OnCreated() => GetComponent<SphereCollider>()!.IsTrigger = true;

    protected override void OnTriggerEntered(Collider other)
    {
        if (other.SceneObject.GetComponentInParent<Body>() is { } body && body.SceneObject.Tag == "Player")
        {
            foreach (ParticleEmitter effect in particleSystems)
            {
                effect.Play();
            }
        }
    }
}
