using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The cars that lie in packs.</summary>
public class CarPackView : BaseView<CarPackData, GameData>;
