namespace Tovan.Engine.Interface;

/// <summary>Eases the looks of controls from one state to the next, in unscaled time: menus move while the game stands still.</summary>
internal static class ControlMotion
{
    private static readonly List<IMoving> s_moving = [];

    public static void Start(IMoving control)
    {
        if (!s_moving.Contains(control))
        {
            s_moving.Add(control);
        }
    }

    public static void Run()
    {
        for (int i = s_moving.Count - 1; i >= 0; i--)
        {
            if (!s_moving[i].Move(Clock.UnscaledDeltaTime))
            {
                s_moving.RemoveAt(i);
            }
        }
    }

    public static void Clear() => s_moving.Clear();

    /// <summary>One step towards a value: fast at first, then gently; arrives for good when it is near.</summary>
    public static float Ease(float from, float to, float seconds, float halfLife = 0.035f)
    {
        float next = to + ((from - to) * MathF.Pow(2, -seconds / halfLife));
        return Math.Abs(next - to) < 0.002f ? to : next;
    }
}

/// <summary>Something that is on its way to a new look.</summary>
internal interface IMoving
{
    /// <summary>False when it has arrived.</summary>
    bool Move(float seconds);
}
