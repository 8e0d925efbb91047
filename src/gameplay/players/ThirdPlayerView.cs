namespace Tovan.Vantorra.GamePlay;

/// <summary>A player whose car somebody else drives.</summary>
public abstract class ThirdPlayerView : PlayerView;
