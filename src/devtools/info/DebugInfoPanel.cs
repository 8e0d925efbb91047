/*
 * Writes one status line about once a second: version, region, local time, account and match or
 * room. OnOpen prepares the part that stays the same and fetches the game play module; OnUpdate
 * puts the rest behind it. While no account is there, the text stays as it was.
 */
using System.Globalization;
using System.Text;
using Tovan.Engine;
using Tovan.Network.Configs;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.Debug;

/// <summary>A line over every screen that tells the reader of a picture which build, server, player and match it shows.</summary>
public sealed partial class DebugInfoPanel
{
    private const float changeInterval = 1;

    /// <summary>
    /// Cleared and used again for each line, so its buffer is not allocated anew.
    /// </summary>
    private readonly StringBuilder _builder = new(64);
    private IGamePlay? _gamePlay;
    private string _versionPix = "";
    private float _timer;

    protected override GameTask<bool> OnOpen()
    {
        _gamePlay = Kernel.Inst.GetModule<IGamePlay>();
        string? region = ServerConfig.CurrentRegionInfo?.Code;
        // Built once per opening: a region that changes later shows only after the panel is opened
        // again.
        _versionPix = AppConfig.IsDebug
            ? $"{AppConfig.ClientVersion} {AppConfig.BuildVersion} {region} Dev"
            : $"{AppConfig.ClientVersion} {region}";
        return GameTask.FromResult(true);
    }

    protected override void OnUpdate(float dt)
    {
        _timer += dt;
        if (_timer < changeInterval)
        {
            return;
        }

        // Reset before the account is checked, so a missing account is looked for once a second
        // and not in each frame.
        _timer = 0;
        if (Kernel.Inst.Account is not { } account)
        {
            return;
        }

        DateTime now = DateTime.Now;
        _builder.Clear();
        _builder.Append(CultureInfo.InvariantCulture, $"{_versionPix} {now.Year}/{now.Month}/{now.Day} {now.Hour}:{now.Minute}:{now.Second}");
        int place = PlaceId();
        // With a place the line ends in "uid place", otherwise in the uid alone, and in neither if
        // the uid is below 1.
        if (place >= 1)
        {
            _builder.Append(CultureInfo.InvariantCulture, $" {account.Uid} {place}");
        }
        else if (account.Uid >= 1)
        {
            _builder.Append(CultureInfo.InvariantCulture, $" {account.Uid}");
        }

        TxtVersionInfo.Value = _builder.ToString();
    }

    /// <summary>The match, else the room; 0 in neither.</summary>
    private int PlaceId() => _gamePlay switch
    {
        { GameRid: >= 1 and var match } => match,
        { RoomInfo: { } room } => room.Rid,
        _ => 0,
    };
}
