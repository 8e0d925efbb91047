using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A shop.</summary>
public class ShopView : BaseView<ShopInfoModelData, ShopInfo>;
