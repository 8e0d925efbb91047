namespace QaviFramework;

/// <summary>A manager with work in each frame.</summary>
public interface IManagerUpdate : IManager
{
    void ManagerUpdate();
}
