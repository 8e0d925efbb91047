using QaviFramework;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>One thing, closer.</summary>
public partial class CommonItemDetailPanel
{
    private readonly CommonItemDetail _item = new();

    protected override void Initialize() => _item.SetUIRefrence(TsfContentItem);

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        if (param.Data is CommonItemData data)
        {
            _item.Show(data);
        }
        else
        {
            Close();
        }

        return base.OnOpen(param);
    }

    protected override void OnEventOnCloseClickAction() => Close();
}
