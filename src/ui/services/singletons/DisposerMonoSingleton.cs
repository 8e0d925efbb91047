namespace QaviFramework;

/// <summary>A component that is a service and a manager. The engine drives it by itself.</summary>
public abstract class DisposerMonoSingleton : Tovan.Core.Single.DisposerMonoSingleton, IManagerAsyncInit
{
    public override bool Dispose()
    {
        if (!base.Dispose())
        {
            return false;
        }

        OnDispose();
        return true;
    }

    bool IManager.Enabled => true;
}
