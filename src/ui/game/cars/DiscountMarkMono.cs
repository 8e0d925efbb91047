using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>How much a price is down, in per cent.</summary>
public sealed class DiscountMarkMono : Component
{
    public Text? discountText { get; set; }

    /// <summary>Hides the mark when there was no price to begin with; nothing here shows it again.</summary>
    public void SetDiscount(int originPrice, int discountPrice)
    {
        if (originPrice == 0)
        {
            Kernel.Log.Error("originPrice is 0");
            SceneObject.SetActive(false);
            return;
        }

        SetDiscount((originPrice - discountPrice) / (float)originPrice);
    }

    /// <param name="discountProportion">0 to 1.</param>
    public void SetDiscount(float discountProportion) =>
        discountText!.Value = (MathEx.Clamp01(discountProportion) * 100).ToString("F0", CultureInfo.InvariantCulture) + "%";
}
