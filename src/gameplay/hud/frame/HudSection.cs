using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>One matter that the display shows. It finds its parts and begins to listen when it is made, and ends with the display.</summary>
internal abstract class HudSection(MatchHud hud) : ILifetime
{
    public CancellationToken DestroyToken => Hud.Panel.DestroyToken;

    protected MatchHud Hud { get; } = hud;

    /// <summary>There is nothing more to wait for in the duel, for that player or for all.</summary>
    protected static bool IsDecided(IPkData duel, PlayerModelData? player = null) => PlayManager.Ins?.IsDecided(duel, player) != false;

    /// <summary>An end: what comes after it waits until this was shown.</summary>
    protected static GameTask Tell(GameTask story) => Fates.Current?.Tell(story) ?? story;

    /// <summary>Who only watches reads whose end it is.</summary>
    protected static string Whose(PlayerModelData? driver, string told) =>
        driver is null || driver.IsSelf || driver.Nickname.Length == 0 ? told : told.Length == 0 ? RichText.Escape(driver.Nickname) : Texts.Of("GameTip.17", driver.Nickname, told);

    /// <summary>The match has come into another state.</summary>
    public virtual void OnOpen()
    {
    }

    /// <summary>Each frame while the display shows.</summary>
    public virtual void OnUpdate(float dt)
    {
    }
}
