using Tovan.Engine;

namespace Tovan.Core.Single;

/// <summary>A component of which there is one; the first access makes it on an object of its own.</summary>
public abstract class MonoBehaviorSingleton<T> : DisposerMonoSingleton where T : MonoBehaviorSingleton<T>
{
    private static T? g_Inst;

    /// <summary>Whether it has been made; asking does not make it.</summary>
    public static bool Exist => g_Inst;

    /// <summary>None only when the application is no longer playing.</summary>
    public static T Instance
    {
        get
        {
            if (!g_Inst)
            {
                if (!IsPlaying())
                {
                    Log.Error("非运行时 禁止调用");
                    return null!;
                }

                SceneObject holder = new(GetCreateName());
                g_Inst = holder.AddComponent<T>();
                g_Inst.SetUp();
            }

            g_Inst!.Use();
            return g_Inst;
        }
    }

    public static string GetCreateName() => "[Singleton]" + typeof(T).Name;

    /// <summary>True when there is none, or when this call disposed it.</summary>
    public static bool DisposeInst() => !g_Inst || g_Inst!.Dispose();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        g_Inst = null;
    }
}
