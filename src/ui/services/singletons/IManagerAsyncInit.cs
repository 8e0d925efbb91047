using Tovan.Engine;

namespace QaviFramework;

/// <summary>A manager whose start may take its time.</summary>
public interface IManagerAsyncInit : IManager
{
    GameTask<bool> ManagerAsyncInit();
}
