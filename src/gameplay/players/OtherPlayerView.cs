namespace Tovan.Vantorra.GamePlay;

/// <summary>Another human.</summary>
public class OtherPlayerView : ThirdPlayerView;
