using Tovan.CoreDefines.Enums;

namespace Tovan.CoreDefines.Interfaces;

/// <summary>Opens and closes panels by name. Opens and closes wait in a queue and run one at a time.</summary>
public interface IUIManager
{
    void OpenPanel(string name);

    void OpenPanel<P1>(string name, P1 p1);

    void OpenPanel<P1, P2>(string name, P1 p1, P2 p2);

    void OpenPanel<P1, P2, P3>(string name, P1 p1, P2 p2, P3 p3);

    void OpenPanel<P1, P2, P3, P4>(string name, P1 p1, P2 p2, P3 p3, P4 p4);

    void OpenPanel<P1, P2, P3, P4, P5>(string name, P1 p1, P2 p2, P3 p3, P4 p4, P5 p5);

    void ClosePanel(string name, bool tween = true, bool ignoreElse = false);

    void CloseLayerTopPanel(EPanelLayer layer, EPanelOption ignoreOption = EPanelOption.None);

    void CloseLayerPanel(EPanelLayer layer, EPanelOption ignoreOption = EPanelOption.None);

    /// <summary>At once, without the queue.</summary>
    void Show(string name, bool tween = true);

    /// <summary>At once, without the queue.</summary>
    void Hide(string name, bool tween = true);

    /// <summary>Whether the panel is open and showing.</summary>
    bool ActiveSelf(string name);

    bool ExistPanel(string name);

    /// <summary>Told whenever a clickable element is set up.</summary>
    void RegistUIBindInitEvent(Action<UIEventBindClickParam>? action);

    void UnRegistUIBindInitEvent(Action<UIEventBindClickParam>? action);

    /// <summary>Told of every accepted click.</summary>
    void RegistUIBindClickEvent(Action<UIEventBindClickParam>? action);

    void UnRegistUIBindClickEvent(Action<UIEventBindClickParam>? action);

    IPanelInfo? GetPanelInfo(string panelName);
}
