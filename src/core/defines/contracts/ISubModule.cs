using Tovan.Core;
using Tovan.Engine;

namespace Tovan.Vantorra.LogicDefines.Interfaces;

/// <summary>One state of the lobby: the hall, the garage, a running match. It overrides the forms of entry it accepts.</summary>
public interface ISubModule
{
    string GetModuleName();

    /// <summary>Null on success.</summary>
    GameTask<TvException?> Initialize(ICore core);

    void AfterInitialize(ICore core);

    void SetPrevModule(ISubModule? subModule);

    /// <summary>Null on success.</summary>
    GameTask<TvException?> Start(ICore core);

    void AfterStart(ICore core);

    void Shut(ICore core);

    void OnEnter()
    {
    }

    void OnEnter<T>(T param1)
    {
    }

    void OnEnter<T1, T2>(T1 param1, T2 param2)
    {
    }

    void OnEnter<T1, T2, T3>(T1 param1, T2 param2, T3 param3)
    {
    }

    void OnExit();

    /// <summary>The state above has gone and this one is the current state again.</summary>
    void OnPopState(ISubModule? sourceModule);
}
