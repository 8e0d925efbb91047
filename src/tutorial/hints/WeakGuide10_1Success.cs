namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The player has gone into the shop.</summary>
public readonly record struct WeakGuide10_1Success;
