using cfg;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>A rival comes by whom the player may challenge.</summary>
public sealed class GBStartActivelyPK(GuideBehaviorInfo row) : GBStartLevel<TutorialStep12Controller>(row);
