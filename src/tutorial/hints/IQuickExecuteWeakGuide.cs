namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Does not wait for the pause after the one before.</summary>
public interface IQuickExecuteWeakGuide;
