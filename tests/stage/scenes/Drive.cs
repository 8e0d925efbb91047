using Tovan.Vantorra.TestDrive;

namespace Tovan.Stage.Scenes;

/// <summary>The drive through the desert that the game shows after its start.</summary>
public sealed class Drive : StageScene
{
    public override void Build() => TestDriveScene.Build();
}
