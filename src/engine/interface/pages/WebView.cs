namespace Tovan.Engine.Interface;

/// <summary>Shows a web page as plain text, with a button that opens the page itself in the system's browser.</summary>
public sealed class WebView : Component
{
    /// <summary>Far more than a page of words has.</summary>
    private const int LongestPageBytes = 2 * 1024 * 1024;

    private WebRequest? _request;

    public Text? Page { get; set; }

    public Button? Browser { get; set; }

    /// <summary>What was loaded last.</summary>
    [Transient]
    public string Address { get; private set; } = "";

    public bool IsLoading => _request is { IsDone: false };

    /// <summary>The status of the answer and the address; 0 when none came.</summary>
    public event Action<int, string>? Finished;

    /// <summary>The text stands there in a later frame. A load that still runs is dropped.</summary>
    public void Load(string address)
    {
        _request?.Abort();
        _request = WebRequest.Get(address);
        _request.MaxBytes = LongestPageBytes;
        Address = address;
        Write(address);
        if (Browser)
        {
            // A browser finds no way to the game's own servers, whose pages are no more than their words.
            Browser.SceneObject.SetActive(!PrivateLines.IsPrivate(address));
        }

        ShowAnswer(_request).Forget();
    }

    protected override void OnEnabled()
    {
        if (Browser)
        {
            Browser.Clicked.Add(OpenBrowser);
        }
    }

    protected override void OnDisabled()
    {
        if (Browser)
        {
            Browser.Clicked.Remove(OpenBrowser);
        }
    }

    protected override void OnDestroyed() => _request?.Abort();

    private async GameTask ShowAnswer(WebRequest request)
    {
        await request;
        if (ReferenceEquals(request, _request) && !IsDestroyed)
        {
            Write(request.IsSuccess ? PageText.Read(request.Text) : $"{Address}\n\n{request.Error}");
            Guard.Tell(Finished, listener => listener(request.Status, Address));
        }
    }

    private void Write(string text)
    {
        if (Page)
        {
            Page.Value = text;
        }
    }

    private void OpenBrowser() => App.OpenAddress(Address);
}
