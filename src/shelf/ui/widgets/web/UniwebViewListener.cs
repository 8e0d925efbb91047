using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>Shows a web page within an element, and closes it when it cannot be found or the player goes back.</summary>
public sealed class UniwebViewListener
{
    private const int NotFound = -2;
    private const int BackKey = 4;

    private RectTransform? m_UniWebRectTransform;
    private WebView? m_UniWebView;
    private string m_Url = "";

    /// <summary>Every event goes to the log.</summary>
    public bool m_Log { get; set; } = true;

    public void Init(string url, RectTransform rectTransform)
    {
        m_Url = url;
        m_UniWebRectTransform = rectTransform;
        CreateUniWebView();
        OnLoaded();
    }

    public void CreateUniWebView()
    {
        m_UniWebView = m_UniWebRectTransform!.SceneObject.GetOrAddComponent<WebView>();
        m_UniWebView.Finished += (status, url) =>
        {
            if (status == 0)
            {
                OnPageErrorReceived(m_UniWebView, NotFound, url);
            }
            else
            {
                OnPageFinished(m_UniWebView, status, url);
            }
        };
    }

    public void OnLoaded()
    {
        m_UniWebRectTransform!.SceneObject.SetActive(true);
        m_UniWebView!.Load(m_Url);
        OnPageStarted(m_UniWebView, m_Url);
    }

    public void OnReLoaded()
    {
        if (m_UniWebView && m_UniWebView.IsActiveAndEnabled)
        {
            m_UniWebView.Load(m_UniWebView.Address);
        }
    }

    /// <summary>Hides it; it can be shown again.</summary>
    public void OnClose() => m_UniWebRectTransform!.SceneObject.SetActive(false);

    public void OnMessageReceived(WebView webView, string message) => Write("OnMessageReceived :" + message);

    public void OnPageStarted(WebView webView, string url) => Write("OnPageStarted " + url);

    public void OnPageFinished(WebView webView, int statusCode, string url) =>
        Write(string.Create(CultureInfo.InvariantCulture, $"OnPageFinished statusCode:statusCode:{statusCode},url{url}"));

    public void OnKeyCodeReceived(WebView webView, int keyCode)
    {
        if (keyCode == BackKey)
        {
            OnClose();
        }

        Write("OnKeyCodeReceived keycode:" + keyCode.ToString(CultureInfo.InvariantCulture));
    }

    public void OnPageErrorReceived(WebView webView, int errorCode, string errorMessage)
    {
        if (errorCode == NotFound)
        {
            OnClose();
        }

        Write(string.Create(CultureInfo.InvariantCulture, $"OnPageErrorReceived errorCode:{errorCode},errorMessage{errorMessage}"));
    }

    public bool OnShouldClose(WebView webView) => true;

    private void Write(string text)
    {
        if (m_Log)
        {
            Log.Info("[UbiWebPresenter]  " + text);
        }
    }
}
