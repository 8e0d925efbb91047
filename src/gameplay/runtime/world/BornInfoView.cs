using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Who begins where.</summary>
public class BornInfoView : BaseView<BornInfoModelData, BornInfo>;
