using Tovan.Core.Single;

namespace VantorraV2.Global;

/// <summary>The area of the records that all others share. Nothing can be asked of it.</summary>
public sealed class GlobalDataManager : Singleton<GlobalDataManager>, IDataManager
{
    private GlobalDataManager()
    {
    }

    public void Register()
    {
    }

    public void Unregister()
    {
    }
}
