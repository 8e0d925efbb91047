using cfg;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A mode of play as a large picture to choose.</summary>
public class ModeItem
{
    private TovanImage? _picture;
    private TovanImage? _sign;
    private TovanText? _name;
    private Transform? _mark;
    private MethodTeamNum? _size;
    private Action<ModeItem>? _onClick;

    public ShowGameModeConfig OwnConfig { get; private set; } = null!;

    public GameMode GameMode => (GameMode)OwnConfig.Id;

    public ModeSelectType ModeSelectType => OwnConfig.SelecType;

    protected Transform? TsfLock { get; private set; }

    public virtual void SetReference(Transform transform)
    {
        Find(transform);
        _size = new MethodTeamNum(transform.Find("MethodTeamNum")!);
    }

    public virtual void UpdateData(ShowGameModeConfig config, bool isunlock)
    {
        OwnConfig = config;
        _picture!.Sprite = UIUtils.GetSelectModeItemBg(config.Id);
        _sign!.Sprite = UIUtils.GetSelectModeItemIcon(config.Id);
        _name!.Value = UIUtils.GetModeName(config.Id);
        _size?.UpdateData(GameMode);
        TsfLock.SetActive(!isunlock);
    }

    public void HighLight(bool select) => _mark.SetActive(select);

    public void SetOnClick(Action<ModeItem>? action) => _onClick = action;

    public void OnClick() => _onClick?.Invoke(this);

    protected void Find(Transform transform)
    {
        _picture = transform.GetComponentFromChild<TovanImage>("ImgMode");
        _sign = transform.GetComponentFromChild<TovanImage>("ImgIcon");
        _name = transform.GetComponentFromChild<TovanText>("TxtMode");
        _mark = transform.Find("TsfSelect");
        TsfLock = transform.Find("Lock");
        transform.GetComponent<TovanButton>()!.Clicked.Add(OnClick);
    }
}
