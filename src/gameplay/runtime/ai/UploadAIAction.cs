namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>A place in a tree that other versions report; here nothing happens.</summary>
public sealed class UploadAIAction : ChooseTask
{
    protected override bool Choose() => true;
}
