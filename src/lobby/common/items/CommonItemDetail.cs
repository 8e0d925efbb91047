using Qavi;
using Tovan.Engine;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The same from close: what it is good for, and how many the player has.</summary>
public sealed class CommonItemDetail : CommonItem
{
    private const int Coin = 0;

    private TovanText TxtDesc = null!;

    public override void Bind(RectTransform rtf)
    {
        base.Bind(rtf);
        TxtDesc = new CommonItemDetailParts(rtf).TxtDesc;
    }

    public override void RefreshUI()
    {
        base.RefreshUI();
        if (itemData is null || Find(itemData.ID) is not { } row)
        {
            return;
        }

        TxtDesc.Value = Texts.Of(row.Desc);
        long owned = row.Id == Coin ? GamingPeripheralSystem.Instance.GetUserCoin()
            : row.Type == CarType && GamingPeripheralSystem.Instance.IsUnlockCar(row.Param) ? 1
            : 0;
        itemNumText.Value = Texts.Of("CommonItem.cs_1", Coins.Of(owned));
    }
}
