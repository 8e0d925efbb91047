using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.Patch;

/// <summary>One step of the update. It tells the player what it does, works on its own, and ends in the next step or in an event that asks the player.</summary>
public abstract class PatchStateBase(IPatchManager patchManager) : IStateNode
{
    protected IStateMachine _machine = null!;
    protected readonly IPatchManager _patchManager = patchManager;

    protected string Package => _patchManager.DefaultPackageName;

    public void OnCreate(IStateMachine machine) => _machine = machine;

    public abstract void OnEnter();

    public void OnUpdate()
    {
    }

    public void OnExit()
    {
    }

    protected static void Report(string step) => SdkEntryMgr.Inst.TrackLoadDetail(step, 0, 1);

    protected void Fail(GameEvent failure) => Kernel.Event.Invoke(_patchManager.NameFailure(failure));

    /// <summary>The step's text, then its work. Whatever goes wrong in it, the player is told and can try again.</summary>
    protected void Begin(string textKey, Func<GameTask> work, GameEvent failure)
    {
        Kernel.Event.Invoke(CoreEvent.PatchStatesChange, BaseTranslater.GetTRANS(textKey));
        Run(work, failure).Forget();
    }

    private async GameTask Run(Func<GameTask> work, GameEvent failure)
    {
        try
        {
            await work();
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            Log.Exception(error);
            Fail(failure);
        }
    }
}
