namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The player has pressed the hint away.</summary>
public readonly record struct WeakGuidePanelFinish(bool success);
