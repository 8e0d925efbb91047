using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Patch;

/// <summary>A box with a text and one button, over the patch window.</summary>
public sealed class MessageBoxNew
{
    private readonly SceneObject _cloneObject;
    private readonly Text _content;
    private readonly Button _btnOK;
    private readonly Text _okText;
    private readonly SceneObject _downloadIcon;
    private Action? _clickOK;

    public MessageBoxNew(SceneObject cloneObject)
    {
        _cloneObject = cloneObject;
        Transform root = cloneObject.Transform;
        _content = root.Find("Box/TextRoot/txt_content")!.GetComponent<Text>()!;
        _btnOK = root.Find("Box/btn_ok")!.GetComponent<Button>()!;
        _okText = root.Find("Box/btn_ok/Text")!.GetComponent<Text>()!;
        _downloadIcon = root.Find("Box/TextRoot/DownloadIcon")!.SceneObject;
        _btnOK.Clicked.Add(OnClickYes);
    }

    public bool ActiveSelf => _cloneObject.ActiveSelf;

    public void Show(string content, Action? clickOK, string okText, bool showsDownloadIcon)
    {
        _content.Value = content;
        _clickOK = clickOK;
        _downloadIcon.SetActive(showsDownloadIcon);
        _cloneObject.SetActive(true);
        _cloneObject.Transform.SetAsLastSibling();
        _okText.Value = okText.Length > 0 ? okText : BaseTranslater.GetTRANS("BaseLoadingBox_OK");
    }

    private void OnClickYes()
    {
        Action? clicked = _clickOK;
        _content.Value = "";
        _clickOK = null;
        _cloneObject.SetActive(false);

        // Hidden first: what follows may fail at once and ask for a box again.
        clicked?.Invoke();
    }
}
