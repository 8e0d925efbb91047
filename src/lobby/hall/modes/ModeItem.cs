using cfg;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A mode of play as a large picture to choose.</summary>
public class ModeItem
{
    private ModeCardParts _parts = null!;
    private MethodTeamNum? _size;
    private Action<ModeItem>? _onClick;

    public ShowGameModeConfig OwnConfig { get; private set; } = null!;

    public GameMode GameMode => (GameMode)OwnConfig.Id;

    public ModeSelectType ModeSelectType => OwnConfig.SelecType;

    public virtual void SetReference(Transform transform)
    {
        Find(transform);
        _size = new MethodTeamNum(_parts.MethodTeamNum.Root);
    }

    public virtual void UpdateData(ShowGameModeConfig config, bool isunlock)
    {
        OwnConfig = config;
        _parts.ImgMode.Sprite = UIUtils.GetSelectModeItemBg(config.Id);
        _parts.ImgIcon.Sprite = UIUtils.GetSelectModeItemIcon(config.Id);
        _parts.TxtMode.Value = UIUtils.GetModeName(config.Id);
        _size?.UpdateData(GameMode);
        _size?.TellField(GameMode);
        _parts.Lock.SetActive(!isunlock);
    }

    public void HighLight(bool select) => _parts.TsfSelect.SetActive(select);

    public void SetOnClick(Action<ModeItem>? action) => _onClick = action;

    public void OnClick() => _onClick?.Invoke(this);

    protected void Find(Transform transform)
    {
        _parts = new ModeCardParts(transform);
        _parts.Button.Clicked.Add(OnClick);
    }
}
