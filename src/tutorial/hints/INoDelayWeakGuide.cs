namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The next hint may follow without a pause.</summary>
public interface INoDelayWeakGuide;
