using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A power that somebody has for a while.</summary>
public class BuffView : BaseView<BuffInfoModelData, BuffInfo>
{
    /// <summary>The view for a kind of power.</summary>
    public static BuffView Create(BuffInfoModelData buff) => new();
}
