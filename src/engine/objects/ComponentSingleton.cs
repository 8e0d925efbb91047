namespace Tovan.Engine;

/// <summary>A component of which there is one: the first read makes it, on an object of its own that outlives scenes.</summary>
public abstract class ComponentSingleton<T> : Component
    where T : ComponentSingleton<T>
{
    private static T? s_instance;

    /// <summary>The one instance; taken from the loaded scenes when content has put it there, else created.</summary>
    public static T Instance
    {
        get
        {
            if (s_instance)
            {
                return s_instance;
            }

            if (SceneObject.FindComponent<T>(includeInactive: true) is { } placed)
            {
                return s_instance = placed;
            }

            SceneObject holder = new(typeof(T).Name);
            KeepAcrossScenes(holder);
            T made = holder.AddComponent<T>();
            return s_instance = made;
        }
    }

    /// <summary>The instance if there is one; creates nothing, for ends and clean-ups.</summary>
    public static T? Existing => s_instance ? s_instance : null;

    /// <summary>Classes that override this call the base first: others may ask for the instance from inside it.</summary>
    protected override void OnCreated()
    {
        if (!s_instance)
        {
            s_instance = (T)this;
        }
    }
}
