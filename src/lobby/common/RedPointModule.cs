using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem.Common;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Small badges on buttons: something waits for the player behind them.</summary>
public sealed class RedPointModule : BaseSubModule
{
    private readonly Dictionary<string, RedPointData> _redPointDatas = [];

    public bool ShowFriendReqListRedPoint => GamingPeripheralSystem.Instance.GetModule<CommonModule>()!.GetRedPoint(RedPoint.FriendRequestList);

    public bool ShowQuestionnaireRedPoint => !GamingPeripheralSystem.Instance.GetModule<HallModule>()!.IsFinishedQuestion;

    public override string GetModuleName() => nameof(RedPointModule);

    public override GameTask<TvException?> Initialize(ICore core)
    {
        InitKeys();
        return base.Initialize(core);
    }

    public void InitKeys()
    {
        foreach (string key in (string[])
        [
            RedPointKey.HallPanel_BtnSign, RedPointKey.HallPanel_BtnBindAccount, RedPointKey.HallPanel_BtnFriend,
            RedPointKey.HallPanel_BtnQuestion, RedPointKey.FriendPanel_BtnFriendRequest,
        ])
        {
            RegisterKey(key, "");
        }
    }

    public void RegisterKey(string key, string parentKey)
    {
        RedPointData point = GetOrAdd(key);
        if (parentKey != "")
        {
            GetOrAdd(parentKey).Add(point);
        }
    }

    public RedPointData? GetRedPointData(string key) => _redPointDatas.GetValueOrDefault(key);

    public void RegisterRedPointGameObject(string key, SceneObject? badge) => GetRedPointData(key)?.Register(badge);

    public void RegisterRedPointGameObject(string key, Transform? badge) => RegisterRedPointGameObject(key, badge == null ? null : badge.SceneObject);

    public void UnRegisterRedPointGameObject(string key, SceneObject? badge) => GetRedPointData(key)?.UnRegister(badge);

    public void UnRegisterRedPointGameObject(string key, Transform? badge) => UnRegisterRedPointGameObject(key, badge == null ? null : badge.SceneObject);

    public void SetRedPointShow(string key, bool isShown)
    {
        if (GetRedPointData(key) is { } point)
        {
            point.IsShowRedPoint = isShown;
        }
    }

    private RedPointData GetOrAdd(string key)
    {
        if (!_redPointDatas.TryGetValue(key, out RedPointData? point))
        {
            _redPointDatas[key] = point = new RedPointData(key);
        }

        return point;
    }
}
