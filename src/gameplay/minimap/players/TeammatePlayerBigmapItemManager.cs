namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>A team mate on the big map.</summary>
public sealed class TeammatePlayerBigmapItemManager : OtherPlayerMapItemBase;
