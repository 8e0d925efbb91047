using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.Engine;

namespace Tovan.Vantorra.Sdk;

/// <summary>The general form of an events module, for one service or none. The game itself registers <see cref="ModuleSdk"/>.</summary>
public sealed class DataTrackManager(IDataTrackSDK? sdk = null) : BaseModule, IDataTrackManager
{
    public override string GetModuleName() => ModuleNameConst.DataTrackModuleName;

    public override GameTask<TvException?> Initialize(ICore core)
    {
        sdk?.Initialize();
        return base.Initialize(core);
    }

    public void Track(string name) => sdk?.Track(name);

    public void Track(string name, Dictionary<string, object?> properties) => sdk?.Track(name, properties);

    public void SetUserInfo() => sdk?.SetUserInfo();
}
