namespace QaviFramework;

/// <summary>A manager with work after all frame callbacks.</summary>
public interface IManagerLateUpdate : IManager
{
    void ManagerLateUpdate();
}
