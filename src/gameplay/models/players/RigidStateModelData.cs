namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>Where the server says a car stands.</summary>
public partial class RigidStateModelData
{
    protected override void LogicInit() => MarkFieldListener(Tick);
}
