using System.Numerics;

namespace Tovan.Engine;

/// <summary>A tree of objects that stays outside the world and is copied into it as often as needed.</summary>
public sealed class Template : EngineObject
{
    public Template(SceneObject root)
    {
        Root = root;
        Name = root.Name;
    }

    /// <summary>The original. It never gets a callback.</summary>
    public SceneObject Root { get; }

    /// <summary>A template made by code: everything that <paramref name="fill"/> adds below the root stays outside the world too.</summary>
    public static Template Make(string name, Action<SceneObject> fill)
    {
        SceneObject root = new(name, new Transform());
        fill(root);
        return new Template(root);
    }

    public SceneObject Instantiate() => SceneObject.Instantiate(Root);

    public SceneObject Instantiate(Transform? parent, bool keepWorldPose = false) => SceneObject.Instantiate(Root, parent, keepWorldPose);

    public SceneObject Instantiate(Vector3 position, Quaternion rotation, Transform? parent = null) =>
        SceneObject.Instantiate(Root, position, rotation, parent);
}
