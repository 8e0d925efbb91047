/*
 * Checks the settings module through ISettings, as other modules would reach it. The constructor
 * clears the stored preferences and registers the module together with Match, a bare IGamePlay
 * that notes its culling switch. Setters then store a value, tell listeners through Kernel.Event
 * and, for culling, call the match.
 */
using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Settings;

namespace Tovan.Vantorra.Config.Tests;

public sealed class SettingsTests : FreshWorld
{
    private readonly ISettings _settings;
    private readonly Match _match = new();

    /// <summary>
    /// xUnit builds the class anew for each test, so each one starts with cleared preferences and
    /// its own two modules. The preferences are cleared before the settings module exists, so it
    /// can't pick up values left by an earlier test.
    /// </summary>
    public SettingsTests()
    {
        Preferences.DeleteAll();
        Kernel.Inst.RegisterModule(new ModuleSettings()).RegisterModule(_match);
        _settings = Kernel.Inst.GetModule<ISettings>()!;
    }

    [Fact]
    public void A_fresh_install_has_the_defaults()
    {
        Assert.False(_settings.IsHizCulling());
        Assert.False(_settings.IsEnableListenToOthersSoundEffects());
        Assert.Equal(192, _settings.GetVoiceKbps());
        Assert.Equal(RadialBlur.Disable, _settings.RadialBlur());
        Assert.Equal(VehicleVFX.Only_Oneself, _settings.VehicleVFX());
        Assert.Equal(DynamicCamera.Enable, _settings.DynamicCamera());
        // An unknown key answers false in both overloads, so a caller can tell a missing setting
        // from a stored 0.
        Assert.False(_settings.GetSetting("none", out int _));
        Assert.False(_settings.GetSetting("none", out float _));
    }

    /// <summary>
    /// The rate is held between 1 and 192: 500 becomes 192, while 0 and -3 become 1.
    /// </summary>
    [Theory]
    [InlineData(500, 192)]
    [InlineData(0, 1)]
    [InlineData(-3, 1)]
    [InlineData(64, 64)]
    public void Whoever_hears_of_a_change_already_reads_it(int wanted, int kept)
    {
        List<(string, int, int)> heard = [];
        // The listener reads the getter while the event is still running. If the event came before
        // the storing, wanting 64 would be heard as 64 but read as the default 192.
        Kernel.Event.AddListener<string, int>("ON_SETTING_UPDATE", (key, value) => heard.Add((key, value, _settings.GetVoiceKbps())));
        _settings.SetVoiceKbps(wanted);
        // Comparing the whole list also demands that one call raises exactly one event, and that
        // it carries the limited value, not the wanted one.
        Assert.Equal([("VoiceKbpsSettingsKey", kept, kept)], heard);
    }

    [Fact]
    public void The_culling_switch_is_kept_and_reaches_the_match()
    {
        _settings.SetHizCulling(true);
        Assert.True(_settings.IsHizCulling());
        Assert.True(_match.Culls);
        // Writing 2 straight under the key goes round the setter. It reads as off, so not every
        // number other than 0 means on.
        _settings.SetSetting("HizCullingSettingsKey", 2);
        Assert.False(_settings.IsHizCulling());
    }

    /// <summary>A match that only knows its culling.</summary>
    private sealed class Match : BaseModule, IGamePlay
    {
        /// <summary>
        /// Holds what HizCullSwitch was last given, and true until its first call.
        /// </summary>
        public bool Culls { get; private set; } = true;

        GameMode IGamePlay.GameMode { get; set; }

        RoomInfoData? IGamePlay.RoomInfo => null;

        int IGamePlay.GameRid => 0;

        public override string GetModuleName() => "Match";

        /// <summary>
        /// Registers under the interface, since that is how the kernel's other modules look a match
        /// up.
        /// </summary>
        public override void OnRegister(ICore core) => core.RegisterInterface<IGamePlay, Match>(this);

        public void HizCullSwitch(bool isOn) => Culls = isOn;

        /// <summary>
        /// From here on the answers are fixed and stand for an empty match: false, 0, null or an
        /// empty list, whatever the player's number.
        /// </summary>
        bool IGamePlay.IsLeader(int uid) => false;

        List<int> IGamePlay.GetPlayerUidsInRoom() => [];

        List<int> IGamePlay.GetPendignPlayerUidsInRoom() => [];

        int IGamePlay.GetRoomSettingValue(string key) => 0;

        int IGamePlay.GetPlayerSeatIndex(int playerUid) => 0;

        void IGamePlay.ConnectGameServer(GameMode mode, int uid, string ip, int port)
        {
        }

        int IGamePlay.GetPlayerId(int playerUid) => 0;

        PlayerInfoModelData? IGamePlay.GetPlayerInfo(int playerUid) => null;

        bool IGamePlay.IsReady(int playerUid) => false;

        bool IGamePlay.IsPlayerPending(int playerUid) => false;

        Absence IGamePlay.GetAbsence(int playerUid) => Absence.None;

        void IGamePlay.GetAllPlayerPos(Dictionary<int, Vector3> result)
        {
        }

        bool IGamePlay.IsFreeRoamTeam(int uid) => false;

        int IGamePlay.GetPlayerVoiceState(int uid) => 0;

        int IGamePlay.GetPlayerAudioState(int uid) => 0;

        bool IGamePlay.MarkPlayer(int uid) => false;

        int IGamePlay.GetTeamMemberCount() => 0;

        string IGamePlay.GetTeamPlayerUid() => "";

        void IGamePlay.RequestExitGame()
        {
        }
    }
}
