using QaviFramework;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A page of the web, opened with its address and its title.</summary>
public partial class WebPanel
{
    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        if (param.Data is string[] { Length: > 0 } page)
        {
            Title.Value = page.ElementAtOrDefault(1) ?? "";
            WebView.Load(page[0]);
        }

        return base.OnOpen(param);
    }

    protected override void OnEventOnBtnCloseClickAction() => Close();
}
