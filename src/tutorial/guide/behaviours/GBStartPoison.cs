using cfg;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>The storm closes in.</summary>
public sealed class GBStartPoison(GuideBehaviorInfo row) : GBStartLevel<TutorialStep11Controller>(row);
