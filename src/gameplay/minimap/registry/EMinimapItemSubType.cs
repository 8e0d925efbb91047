namespace Tovan.Vantorra.GamePlay.Enums;

/// <summary>Which of a controller's places an item takes.</summary>
public enum EMinimapItemSubType
{
    None = 0,
    SelfNum = 1,
    SelfArrow = 2,
    MarkPointCustomDes = 3,
    MarkPointShop = 4,
    MarkPointAirdrop = 5,
    TeammateMarkPointCustomDes = 6,
    TeammateMarkPointShop = 7,
    TeammateMarkPointAirdrop = 8,
}
