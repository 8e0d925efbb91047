using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A power that the player has for a while. What most of them do, the server decides.</summary>
public class BuffView : BaseView<BuffInfoModelData, BuffInfo>
{
    /// <summary>The view for a kind of power.</summary>
    public static BuffView Create(BuffInfoModelData buffData) =>
        (BuffType)buffData.BuffType.Value == BuffType.BuffTypeWildN2O ? new BuffWildN2OView() : new BuffView();
}
