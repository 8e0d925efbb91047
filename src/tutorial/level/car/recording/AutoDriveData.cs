using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>A drive as a script, for those that no road describes.</summary>
public sealed class AutoDriveData : DataAsset
{
    public List<AutoDriveBehavior> dataList { get; set; } = [];
}
