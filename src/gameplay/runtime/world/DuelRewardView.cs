using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The cars on offer after a duel.</summary>
public class DuelRewardView : BaseView<PKRewardInfoV2ModelData, PKRewardInfoV2>;
