namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The hall, where players gather between matches.</summary>
public class HallModule : BaseSubModule
{
    public bool InTutorialMode { get; private set; }

    public bool IsFinishedQuestion { get; set; }

    public override string GetModuleName() => nameof(HallModule);

    public void SetInTutorialMode(bool value) => InTutorialMode = value;
}
