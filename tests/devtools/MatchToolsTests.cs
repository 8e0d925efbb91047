namespace Tovan.Vantorra.Debug.Tests;

/// <summary>The console in a match, where its server does most of the work.</summary>
public sealed class MatchToolsTests : FreshWorld
{
    internal static IEnumerable<string> Tools => [
        "BtnKillSelf", "BtnKillTeammate", "BtnCreateAirDrop", "BtnToFinial", "BtnSafeArea", "BtnAddCoin", "BtnAddWaitTime", "BtnChangeCar", "BtnRestoreCar", "BtnReplaceCar",
        "BtnMoveAIToFront", "BtnMoveSelfBeforeDestination", "BtnMoveToAI", "ToggleEnableVehicleDamage", "BtnLocalPlayerFreeRoamPkWin", "BtnMoveToFootballField",
    ];
}
