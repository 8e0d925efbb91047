using cfg;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Teams are told other things than those who drive for themselves.</summary>
public static class Extensions
{
    private static bool IsTeam => DataUtils.GameMode.IsTeam();

    public static string Term(this WeakGuideBigConfig config) => IsTeam ? config.TeamTerm : config.SoloTerm;

    public static bool Enable(this WeakGuideBigConfig config) => IsTeam ? config.EnableInTeamMode : config.EnableInSoloMode;
}
