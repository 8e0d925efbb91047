using Tovan.Engine;

namespace Tovan.Core.Single;

/// <summary>A component of which the content places one; code never makes it.</summary>
public abstract class MonoSceneSingleton<T> : DisposerMonoSingleton where T : MonoSceneSingleton<T>
{
    private static T? g_Inst;

    public static bool Exist => g_Inst;

    /// <summary>None, with an error in the log, while no scene holds one.</summary>
    public static T? Inst
    {
        get
        {
            if (!g_Inst)
            {
                Log.Error(IsPlaying() ? "g_inst == null 这个是MonoSceneSingleton 需要自己创建对象的单例 不会自动创建" : "非运行时 禁止调用");
                return null;
            }

            g_Inst!.Use();
            return g_Inst;
        }
    }

    public static string GetCreateName() => "[Singleton]" + typeof(T).Name;

    /// <summary>True when there is none, or when this call disposed it.</summary>
    public static bool DisposeInst() => !g_Inst || g_Inst!.Dispose();

    protected override void OnCreated()
    {
        if (g_Inst)
        {
            Log.Error(typeof(T).Name + "是单例组件，不能在场景中存在多个");
            Destroy(SceneObject);
            return;
        }

        g_Inst = (T)this;
        SceneObject.Name = GetCreateName();
        SetUp();
    }

    protected override void OnDestroyed()
    {
        // A refused second one goes without a word, and leaves the first in place.
        if (ReferenceEquals(g_Inst, this))
        {
            base.OnDestroyed();
            g_Inst = null;
        }
    }
}
