namespace QaviFramework;

/// <summary>A manager with work in each physics step.</summary>
public interface IManagerFixedUpdate : IManager
{
    void ManagerFixedUpdate();
}
