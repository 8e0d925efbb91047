using Tovan.Engine;

namespace QaviFramework;

/// <summary>Knows every living service of the interface framework, so that all can end together.</summary>
public static class SingletonMgr
{
    private static readonly List<ISingleton> g_Singles = [];

    static SingletonMgr() => FrameLoop.Resetting += ForgetAll;

    public static int Count => g_Singles.Count;

    /// <summary>From the end of all until <see cref="Reset"/>: no service can be made.</summary>
    public static bool Disposing { get; private set; }

    public static bool IsQuitting => App.IsQuitting;

    /// <summary>Ends all of them, the oldest first. Nothing while the application quits: the world goes by itself then.</summary>
    public static void Dispose()
    {
        if (IsQuitting)
        {
            return;
        }

        Disposing = true;
        foreach (ISingleton single in g_Singles.ToArray())
        {
            if (!single.Disposed)
            {
                single.Dispose();
            }
        }

        g_Singles.Clear();
    }

    public static void Reset()
    {
        if (!Disposing)
        {
            Log.Error("只能清除后调用");
            return;
        }

        g_Singles.Clear();
        Disposing = false;
    }

    internal static void Add(ISingleton single) => g_Singles.Add(single);

    internal static void Remove(ISingleton? single)
    {
        if (single is not null)
        {
            g_Singles.Remove(single);
        }
    }

    /// <summary>A world that begins anew finds no service of the old one.</summary>
    private static void ForgetAll()
    {
        Disposing = true;
        foreach (ISingleton single in g_Singles.ToArray())
        {
            Guard.Run(single, static s => s.Dispose());
        }

        Reset();
    }

    internal static void ThrowWhenDisposing(Type type)
    {
        if (Disposing)
        {
            throw new ObjectDisposedException(type.Name, "正在释放中, 不能再创建");
        }
    }
}
