using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviBind;

/// <summary>Shows the picture that a data value names; none while it names none.</summary>
public sealed class UIDataBindImage : UIDataBindOne<Image, string?>
{
    private string m_LastSpriteName = "";

    public bool SetNativeSize { get; set; }

    /// <summary>Off: the image stays shown or hidden as it is.</summary>
    public bool ChangeEnabled { get; set; } = true;

    public override int Mask() => Bit(EUIBindDataType.String);

    protected override void OnRefreshData()
    {
        base.OnRefreshData();
        if (!ChangeEnabled && Element && !Element.Enabled)
        {
            Logger.LogError(Name + " 当前禁止修改Enabled 且当前处于隐藏状态 可能会出现问题 请检查");
        }
    }

    protected override void Show(Image element, string? value)
    {
        if (string.IsNullOrEmpty(value))
        {
            // Forgotten, so that the same name shows the picture again.
            m_LastSpriteName = "";
            SetEnabled(element, false);
        }
        else if (value != m_LastSpriteName)
        {
            m_LastSpriteName = value;
            if (App.IsPlaying)
            {
                Change(element, value).Forget();
            }
        }
    }

    private async GameTask Change(Image element, string name)
    {
        if (!Assets.Exists(name))
        {
            Logger.LogError("没有这个资源 图片无法加载 请检查 " + name);
            return;
        }

        Sprite? sprite = await Assets.LoadAsync<Sprite>(name);

        // Another name may have come meanwhile, and its picture sooner.
        if (this && element && sprite && name == m_LastSpriteName)
        {
            element.Sprite = sprite;
            if (SetNativeSize)
            {
                element.SetNativeSize();
            }

            SetEnabled(element, true);
        }
    }

    private void SetEnabled(Image element, bool enabled)
    {
        if (ChangeEnabled)
        {
            element.Enabled = enabled;
        }
    }
}
