using Qavi;
using QaviFramework;
using Tovan.Core;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Short messages above everything, from the start to the end of the game.</summary>
public partial class TipPanel
{
    // The newest first.
    private readonly List<TipItem> _tipList = [];

    /// <summary>Moves every message to its place in the stack.</summary>
    public void UpdateList()
    {
        for (int i = 0; i < _tipList.Count; i++)
        {
            _tipList[i].Move(i + 1);
        }
    }

    protected override void OnEnable() => this.ListenWhileEnabled<string>(UIEventName.CommonTip, OnShowTip);

    private void OnShowTip(string text)
    {
        if (string.IsNullOrEmpty(text) || QaviFactory.Instantiate<TipItem>(Content) is not { } item)
        {
            return;
        }

        _tipList.Insert(0, item);
        item.ShowTip(text, () => item.Fade().OnEnd(() =>
        {
            _tipList.Remove(item);
            QaviFactory.Destroy(item.OwnerGameObject);
        }));
        if (_tipList.Count > 1)
        {
            UpdateList();
        }
    }
}
