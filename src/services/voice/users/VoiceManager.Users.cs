/*
 * Passes room events on to _userControl and, in range mode, mutes players by distance.
 * UpdatePlayerPosition refills _allPlayerPos at most once a second, and UpdateOtherPlayerMuteState
 * then measures the others against _playerPos and calls the SDK only on a change. _muteRemoteState
 * holds what that pass last decided for a player; a direct call of MuteRemoteAudio leaves it
 * untouched.
 */
using System.Globalization;
using System.Numerics;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Voice;

/// <content>Who is in the room and talks; where a whole match shares it, only who drives near is heard.</content>
public sealed partial class VoiceManager
{
    private const double SecondsBetweenPasses = 1;

    private readonly Dictionary<int, Vector3> _allPlayerPos = [];
    private readonly Dictionary<int, bool> _muteRemoteState = [];
    private Vector3 _playerPos;
    private double _lastUpdateTime;

    public static bool IsRangeVoice() => VoiceModes.IsOneRoomForAll(VoiceModes.Current);

    public bool IsTalking(string uid) => _userControl.GetUserData(uid)?.IsTalking ?? false;

    public void MuteRemoteAudio(string uid, bool value) => voiceSDK?.MuteRemoteAudio(uid, value);

    public void SetRemoteAudioVolume(string uid, int volume) => voiceSDK?.SetRemoteAudioVolume(uid, volume);

    public void OnRemoteUserEnterRoom(string userId) => _userControl.AddUser(userId);

    public void OnRemoteUserLeaveRoom(string userId, int reason) => _userControl.RemoveUser(userId);

    public void OnUserAudioAvailable(string userId, bool available) => _userControl.UpdateAudioAvailable(userId, available);

    public void OnUserVoiceVolume(IReadOnlyList<VoiceVolume> volumes, uint count, uint totalVolume)
    {
        for (int i = 0; i < volumes.Count; i++)
        {
            _userControl.UpdateAudioVolume(volumes[i].UserId, volumes[i].Volume);
        }
    }

    private void UpdatePlayerPosition(float deltaTime)
    {
        double now = Clock.RealTime;
        if (now - _lastUpdateTime < SecondsBetweenPasses)
        {
            return;
        }

        // Stamped before the checks below, so a pass that ends early also uses up its second.
        _lastUpdateTime = now;
        if (!IsRangeVoice())
        {
            return;
        }

        // Emptied first, so that players who are no longer reported do not linger with old
        // positions.
        _allPlayerPos.Clear();
        Kernel.Inst.GetModule<IGamePlay>()?.GetAllPlayerPos(_allPlayerPos);
        if (!_allPlayerPos.TryGetValue(_playerUid, out Vector3 own))
        {
            return;
        }

        // Must be set before the loop, which measures against it. Both ends are flattened: (0, 50,
        // 0) and (3, 0, 4) count as 5 apart.
        _playerPos = own with { Y = 0 };
        foreach ((int uid, Vector3 position) in _allPlayerPos)
        {
            if (uid != _playerUid)
            {
                UpdateOtherPlayerMuteState(uid, position);
            }
        }
    }

    /// <summary>Height does not count: a car on the cliff above is still near.</summary>
    private void UpdateOtherPlayerMuteState(int uid, Vector3 pos)
    {
        // An unknown uid counts as not muted, so a player first seen near causes no call, while
        // one first seen at exactly VoiceRange is muted.
        bool isMuted = _muteRemoteState.GetValueOrDefault(uid);
        bool isFar = Vector3.Distance(_playerPos, pos with { Y = 0 }) >= Const.VoiceRange;
        if (isFar == isMuted)
        {
            return;
        }

        string id = uid.ToString(CultureInfo.InvariantCulture);
        MuteRemoteAudio(id, isFar);
        SetRemoteAudioVolume(id, isFar ? 0 : 100);
        _muteRemoteState[uid] = isFar;
    }
}
