using Tovan.Engine;

namespace Tovan.Core.Utils;

/// <summary>Posts a form to a web address.</summary>
public static class HttpUtils
{
    /// <summary>The callback gets true with the answer, or false with the error.</summary>
    public static async GameTask SendPostRequest(string url, WebForm form, Action<bool, string>? callBack)
    {
        (bool isSuccess, string text) = await SendPostRequest(url, form);
        callBack?.Invoke(isSuccess, text);
    }

    public static async GameTask<(bool IsSuccess, string Text)> SendPostRequest(string url, WebForm form)
    {
        WebRequest request = WebRequest.Post(url, form);
        await request.Send();
        if (request.IsSuccess)
        {
            return (true, request.Text);
        }

        Core.Log.Error("Http POST request failed. url:" + url + " Error: " + request.Error);
        return (false, request.Error);
    }
}
