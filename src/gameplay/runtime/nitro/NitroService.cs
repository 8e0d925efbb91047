using SceneToolkit;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Brings the nitro into a match and takes it out again.</summary>
internal sealed class NitroService : IMatchService
{
    private static N2OSystem? System => Global.SingletonNullable ? Global.GetSystem<N2OSystem>() : null;

    public void OnStartGame(PlayManager match)
    {
        // Without the toolkit nobody would move it on.
        if (Global.SingletonNullable)
        {
            SceneObject holder = new("N2O");
            holder.Transform.SetParent(Global.Singleton.Transform);
            Global.AddSystem(holder.AddComponent<N2OSystem>());
        }
    }

    public GameTask OnRaceBegins(PlayManager match)
    {
        // The others do not wait for somebody whose car is late.
        System?.ResetLocal(match.ExitToken).Forget();
        return GameTask.Completed;
    }

    public void OnGameExit(PlayManager match)
    {
        if (System is not null)
        {
            Global.RemoveSystem<N2OSystem>();
        }
    }
}
