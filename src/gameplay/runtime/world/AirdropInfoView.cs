using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A car that falls from the sky.</summary>
public class AirdropInfoView : BaseView<AirdropInfoModelData, AirdropInfo>;
