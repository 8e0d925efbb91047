namespace Tovan.Engine.Interface;

/// <summary>Finds who handles a kind of pointer event, and tells it.</summary>
public static class PointerEvents
{
    /// <summary>The object itself or its nearest ancestor with an active handler of this kind.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from) where T : class
    {
        if (!from)
        {
            return null;
        }

        for (Transform? at = from.Transform; at is not null; at = at.Parent)
        {
            if (Handles<T>(at.SceneObject))
            {
                return at.SceneObject;
            }
        }

        return null;
    }

    /// <summary>Calls all active handlers of this kind on one object. False when it has none.</summary>
    public static bool Send<T>(SceneObject? target, PointerEvent pointer, Action<T, PointerEvent> call) where T : class
    {
        if (!target)
        {
            return false;
        }

        bool isHandled = false;

        // By index: handlers may add and remove components.
        for (int i = 0; i < target.Components.Count; i++)
        {
            Component component = target.Components[i];
            if (component is not T handler || !component.IsActiveAndEnabled)
            {
                continue;
            }

            isHandled = true;
            try
            {
                call(handler, pointer);
            }
            catch (Exception error)
            {
                Log.Exception(error, component);
            }
        }

        return isHandled;
    }

    private static bool Handles<T>(SceneObject target) where T : class
    {
        for (int i = 0; i < target.Components.Count; i++)
        {
            if (target.Components[i] is T && target.Components[i].IsActiveAndEnabled)
            {
                return true;
            }
        }

        return false;
    }
}
