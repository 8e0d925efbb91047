using System.Numerics;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>One tab: a button with its two looks, and what is shown while it is chosen.</summary>
public class TabItem
{
    private static readonly Colour s_selected = Colour.Parse("#FFFFFF");
    private static readonly Colour s_unselected = Colour.Parse("#BDBDBD");

    private readonly TabItemParts _parts;
    private Action<TabItem>? _onAction;

    public TabItem(string name, Transform parent, Transform tab, Transform? content)
    {
        _parts = new TabItemParts(tab);
        _parts.Button.Clicked.Add(OnClick);
        Name = name;
        Tf = tab;
        Content = content;
        if (NameTxt)
        {
            NameTxt.Value = name;
        }

        tab.SetParent(parent);
        tab.LocalPosition = Vector3.Zero;
        tab.LocalScale = Vector3.One;
    }

    public TovanText? NameTxt => _parts.Text;

    public TovanButton BtnContent => _parts.Button;

    public Transform? Content { get; }

    public Transform Tf { get; }

    /// <summary>The label, and what tabs are told apart by.</summary>
    public string Name { get; }

    public virtual void HighLight(bool select)
    {
        _parts.ImgSelect.SetActive(select);
        _parts.ImgUnSelect.SetActive(!select);
        if (NameTxt)
        {
            NameTxt.Colour = select ? s_selected : s_unselected;
            NameTxt.Value = "<font=Alibaba-PuHuiTi-" + (select ? "Medium" : "Regular") + " SDF>" + Name + "</font>";
        }
    }

    public virtual void OnClick() => _onAction?.Invoke(this);

    public virtual void SetOnClick(Action<TabItem>? action) => _onAction = action;
}
