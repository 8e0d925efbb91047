using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>A piece of a broken thing.</summary>
[ContentRecord]
public sealed class DestructibleItemFragment
{
    public Body? Body;
    public Collider[] Colliders = [];
    public MeshRenderer[] Renderers = [];

    /// <summary>Where it belongs while the thing is whole.</summary>
    public Vector3 LocalPosition;

    /// <summary>Game time of the last break, in seconds.</summary>
    [Transient]
    public double CreateTime { get; set; }

    internal bool IsSeen
    {
        get
        {
            foreach (MeshRenderer renderer in Renderers)
            {
                if (renderer && renderer.IsSeen)
                {
                    return true;
                }
            }

            return false;
        }
    }

    internal void Clear()
    {
        if (Body)
        {
            Body.SceneObject.SetActive(false);
        }
    }
}
