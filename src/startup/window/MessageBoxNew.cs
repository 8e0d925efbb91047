using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Patch;

/// <summary>A box with a text over the patch window. It has one button, or two where the player has a choice.</summary>
public sealed class MessageBoxNew
{
    private readonly SceneObject _cloneObject;
    private readonly Text _content;
    private readonly Text _okText;
    private readonly Text _otherText;
    private readonly Button _btnOther;
    private readonly SceneObject _downloadIcon;
    private Action? _clickOK;
    private Action? _clickOther;

    public MessageBoxNew(SceneObject cloneObject)
    {
        _cloneObject = cloneObject;
        Transform root = cloneObject.Transform;
        _content = root.Find("Box/TextRoot/txt_content")!.GetComponent<Text>()!;
        _okText = root.Find("Box/btn_ok/Text")!.GetComponent<Text>()!;
        _btnOther = root.Find("Box/btn_other")!.GetComponent<Button>()!;
        _otherText = root.Find("Box/btn_other/Text")!.GetComponent<Text>()!;
        _downloadIcon = root.Find("Box/TextRoot/DownloadIcon")!.SceneObject;
        root.Find("Box/btn_ok")!.GetComponent<Button>()!.Clicked.Add(() => Answer(_clickOK));
        _btnOther.Clicked.Add(() => Answer(_clickOther));
    }

    public bool ActiveSelf => _cloneObject.ActiveSelf;

    /// <param name="clickOther">None hides the second button.</param>
    public void Show(string content, Action? clickOK, string okText, bool showsDownloadIcon, Action? clickOther, string otherText)
    {
        _content.Value = content;
        (_clickOK, _clickOther) = (clickOK, clickOther);
        _downloadIcon.SetActive(showsDownloadIcon);
        _btnOther.SceneObject.SetActive(clickOther is not null);
        _otherText.Value = otherText;
        _cloneObject.SetActive(true);
        _cloneObject.Transform.SetAsLastSibling();
        _okText.Value = okText.Length > 0 ? okText : BaseTranslater.GetTRANS("BaseLoadingBox_OK");
    }

    private void Answer(Action? clicked)
    {
        _content.Value = "";
        _clickOK = _clickOther = null;
        _cloneObject.SetActive(false);

        // Hidden first: what follows may fail at once and ask for a box again.
        clicked?.Invoke();
    }
}
