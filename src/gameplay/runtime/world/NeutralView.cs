using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The things that can be smashed for gold.</summary>
public class NeutralView : BaseView<NeutralData, GameData>;
