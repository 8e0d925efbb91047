using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// Where the player is. Entering a place leaves the one before, which stays below it to come back to; the hall has nothing below it.
public sealed partial class GamingPeripheralSystem
{
    /// <summary>They belong to no place.</summary>
    private static readonly string[] s_placelessPanels = [PanelName.LoadingPanel, PanelName.DebugPanel, PanelName.DebugInfoPanel, PanelName.TipPanel];

    private readonly Stack<ISubModule> _stackSubModules = new();

    public ISubModule? GetCurrentState() => _stackSubModules.TryPeek(out ISubModule? top) ? top : null;

    public ISubModule? GetCurrentModule() => Instance.GetCurrentState();

    public void EnterState<T>() where T : class, ISubModule => Enter(GetModule<T>(), typeof(T).Name, static module => module.OnEnter());

    public void EnterState<T, P1>(P1 p1) where T : class, ISubModule => Enter(GetModule<T>(), typeof(T).Name, module => module.OnEnter(p1));

    public void EnterState<T, P1, P2>(P1 p1, P2 p2) where T : class, ISubModule => Enter(GetModule<T>(), typeof(T).Name, module => module.OnEnter(p1, p2));

    public void EnterState<T, P1, P2, P3>(P1 p1, P2 p2, P3 p3) where T : class, ISubModule =>
        Enter(GetModule<T>(), typeof(T).Name, module => module.OnEnter(p1, p2, p3));

    public void EnterState(string moduleName) => Enter(GetModule(moduleName), moduleName, static module => module.OnEnter());

    public void EnterState<P1>(string moduleName, P1 p1) => Enter(GetModule(moduleName), moduleName, module => module.OnEnter(p1));

    public void EnterState<P1, P2>(string moduleName, P1 p1, P2 p2) => Enter(GetModule(moduleName), moduleName, module => module.OnEnter(p1, p2));

    public void EnterState<P1, P2, P3>(string moduleName, P1 p1, P2 p2, P3 p3) => Enter(GetModule(moduleName), moduleName, module => module.OnEnter(p1, p2, p3));

    public void PopState()
    {
        if (_stackSubModules.Count > 1)
        {
            ISubModule left = _stackSubModules.Pop();
            left.OnExit();
            ISubModule top = _stackSubModules.Peek();
            top.SetPrevModule(left);
            top.OnPopState(left);
            AfterEnterState(top);
            return;
        }

        Kernel.Log.Error("GamingPeripheralSystem PopState pop failed. stackSubModules count less 1");
        if (CurIsMainOrGrageScene())
        {
            EnterState<HallModule>();
        }
    }

    public void LeaveHall()
    {
        SceneDataList.Clear();
        Instance.GetModule<CarGarageModule>()?.ClearLightMap();
        if (GetCurrentState() is InGameModule match)
        {
            // From the result of one match into the next: screens and music go, and there is news again.
            match.OnEnter();
            return;
        }

        EnterState<InGameModule>();
    }

    public void Logout()
    {
        HallManager.Logout().Forget();
        ForgetAccount();
    }

    public void LogoutFromGuide()
    {
        Instance.EnterState<LoginModule>();
        ForgetAccount();
    }

    public void GotoHallFromLoginOrNewbieGuide(string reason = "")
    {
        GetModule<HallModule>()?.TellOnArrival(reason);
        GetModule<LoginModule>()?.GotoHall();
    }

    public void FetchLoginData() => HallManager.FetchLoginData();

    /// <summary>The current place is left first. False when the player is there already: then nothing at all happens.</summary>
    public bool TryEnterState(ISubModule module)
    {
        if (GetCurrentState() is not { } current)
        {
            return true;
        }

        if (current.GetModuleName() == module.GetModuleName())
        {
            return false;
        }

        current.OnExit();
        return true;
    }

    public void AfterEnterState(ISubModule? subModule)
    {
        if (subModule is HallModule)
        {
            _stackSubModules.Clear();
            _stackSubModules.Push(subModule);
        }
    }

    /// <summary>Whatever lies over the place that the player leaves goes with it.</summary>
    /// <param name="besides">Others that stay.</param>
    internal static void CloseScreens(params string[] besides) => QaviFramework.PanelMgr.Inst.ClosePanelsExcept([.. s_placelessPanels, .. besides]);

    private void ForgetAccount()
    {
        Kernel.Event.Invoke(EventName.SignedOut);
        GetModule<LoginModule>()?.Logout();
        buyCarGuideInfo = null;
        CustomDataManager.Inst.ClearData();
        foreach (BaseSubModule module in _subModules.OfType<BaseSubModule>())
        {
            module.OnLogout();
        }
    }

    private void Enter(ISubModule? module, string name, Action<ISubModule> enter)
    {
        if (module is null)
        {
            Log.Error($"The lobby has no place called {name}.");
            return;
        }

        if (!TryEnterState(module))
        {
            return;
        }

        module.SetPrevModule(GetCurrentState());
        enter(module);
        _stackSubModules.Push(module);
        AfterEnterState(module);
    }
}
