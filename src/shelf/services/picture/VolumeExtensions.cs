using Tovan.Engine;
using Tovan.Engine.Picture;

namespace SceneToolkit;

/// <summary>Teaches volumes settings of a new kind while the game runs.</summary>
public static class VolumeExtensions
{
    /// <summary>The new kind with its defaults.</summary>
    public static void AddDefault<T>(this Volume volume) where T : class, new() => volume.Profile.AddComponent(new T());

    /// <summary>There is one of each kind: a second one is left out.</summary>
    public static void AddComponent<T>(this VolumeProfile profile, T component) where T : class
    {
        if (profile.Get<T>() is not null)
        {
            Log.Warning($"The volume already contains {typeof(T).Name}.");
            return;
        }

        profile.Components.Add(component);
    }
}
