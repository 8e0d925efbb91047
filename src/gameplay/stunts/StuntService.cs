/*
 * Spawns the stunt system from its template at match start, switches it on and off with the game
 * state and destroys it at exit. Where stunts do not count, _system stays null and SetEnabled does
 * nothing. OnStartGame has to come before the state changes, because it settles _isFreeRoam, which
 * picks the state that enables scoring.
 */
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.GoodGood;

/// <summary>Brings the praise for stunts into a match; it counts while the match runs.</summary>
internal sealed class StuntService : IMatchService
{
    private const string Template = "Assets/Vantorra/Configs/GoodGood/GoodGoodSystem.prefab";

    private SceneObject? _system;
    private bool _isFreeRoam;

    public void OnStartGame(PlayManager match)
    {
        if (!match.CountsStunts)
        {
            return;
        }

        _isFreeRoam = match is Tovan.Vantorra.GamePlay.FreeRoam.PlayManager;
        _system = Kernel.Inst.Assets?.InstantiateSync(Template);
        if (_system is not null)
        {
            EngineObject.KeepAcrossScenes(_system);
            // Stays off until OnGameStateChange reports the state that counts.
            SetEnabled(false);
            GoodGoodSystem system = _system.GetComponent<GoodGoodSystem>()!;
            system.isFreeRoam = _isFreeRoam;
            match.controller.OnGameOverBefore += system.EndCycle;
        }
    }

    /// <summary>
    /// Free roam scores in Loading, other matches in Running; a change to another state switches
    /// scoring off.
    /// </summary>
    public void OnGameStateChange(PlayManager match, GameState state) => SetEnabled(state == (_isFreeRoam ? GameState.Loading : GameState.Running));

    public void OnGameExit(PlayManager match) => EngineObject.DestroyNow(_system);

    private void SetEnabled(bool isEnabled)
    {
        if (_system?.GetComponent<GoodGoodSystem>() is { } system)
        {
            system.Enabled = isEnabled;
        }
    }
}
