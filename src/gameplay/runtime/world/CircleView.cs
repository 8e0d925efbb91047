using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The storm's wall and its circles.</summary>
public class CircleView : BaseView<DeadZoneInfoModelData, DeadZoneInfo>;
