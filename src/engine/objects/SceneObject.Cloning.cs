using System.Numerics;

namespace Tovan.Engine;

/// <summary>Making instances of templates and copies of living objects.</summary>
public sealed partial class SceneObject
{
    /// <summary>A deep copy as a root of the active scene, named "… (Clone)".</summary>
    public static SceneObject Instantiate(SceneObject original) => Instantiate(original, null, false);

    /// <summary>A copy under <paramref name="parent"/>, at its local pose or keeping the world pose of the original.</summary>
    public static SceneObject Instantiate(SceneObject original, Transform? parent, bool keepWorldPose = false)
    {
        SceneObject copy = Cloner.Clone(original);
        if (keepWorldPose && parent)
        {
            copy.Transform.SetLocalFromWorld(parent, original.Transform);
        }

        copy.EnterWorld(parent ? parent : null, Scenes.Active);
        return copy;
    }

    /// <summary>A copy at a world position and rotation, below <paramref name="parent"/> when one is given.</summary>
    public static SceneObject Instantiate(SceneObject original, Vector3 position, Quaternion rotation, Transform? parent = null)
    {
        SceneObject copy = Cloner.Clone(original);
        if (parent)
        {
            copy.Transform.SetLocalFromWorld(parent, position, rotation);
        }
        else
        {
            copy.Transform.SetLocalPose(position, rotation);
        }

        copy.EnterWorld(parent ? parent : null, Scenes.Active);
        return copy;
    }

    /// <summary>A copy of the object that <paramref name="original"/> sits on; returns the copy's component.</summary>
    public static T Instantiate<T>(T original, Transform? parent = null) where T : Component
    {
        // Dying components are not copied.
        int index = original.SceneObject._components.TakeWhile(c => !ReferenceEquals(c, original)).Count(static c => !c.IsDying);
        return (T)Instantiate(original.SceneObject, parent)._components[index];
    }
}
