using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tovan.Engine.Tests.Devices;

public class WebRequestTests
{
    /// <summary>Answers one call with these bytes and gives back what it was asked.</summary>
    private static (string Address, Task<string> Asked) Serve(string answer, bool close = true)
    {
        TcpListener listener = new(IPAddress.Loopback, 0);
        listener.Start();
        return ($"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/api", Task.Run(async () =>
        {
            using TcpClient client = await listener.AcceptTcpClientAsync();
            listener.Stop();
            byte[] buffer = new byte[4096];
            StringBuilder asked = new();
            do
            {
                asked.Append(Encoding.ASCII.GetString(buffer, 0, await client.GetStream().ReadAsync(buffer)));
            }
            while (!asked.ToString().Contains("\r\n\r\n") || client.Available > 0);
            await client.GetStream().WriteAsync(Encoding.ASCII.GetBytes(answer));
            if (!close)
            {
                await Task.Delay(3000);
            }

            return asked.ToString();
        }));
    }

    private static void Wait(WebRequest request)
    {
        GameTask end = request.Send();
        Assert.False(end.IsDone);
        Assert.True(FrameLoop.RunUntil(() => end.IsDone));
    }

    [Fact]
    public void A_form_goes_out_in_its_order_and_the_answer_comes_in_a_frame()
    {
        FrameLoop.Reset();
        (string address, Task<string> asked) = Serve("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nfine");
        WebRequest request = WebRequest.Post(address, new WebForm().AddField("uid", "7").AddField("data", "{\"a b\":\"+é\"}").AddField("uid", "0"));
        Wait(request);
        Assert.Equal((true, 200, "fine", 4L, ""), (request.IsSuccess, request.Status, request.Text, request.DownloadedBytes, request.Error));
        Assert.EndsWith("\r\n\r\nuid=7&data=%7B%22a+b%22%3A%22%2B%C3%A9%22%7D&uid=0", asked.Result);
        Assert.Contains("Content-Type: application/x-www-form-urlencoded\r\n", asked.Result);
    }

    [Fact]
    public void A_bare_upload_has_no_content_type()
    {
        FrameLoop.Reset();
        (string address, Task<string> asked) = Serve("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
        Wait(WebRequest.Put(address, [65, 66]));
        Assert.EndsWith("\r\n\r\nAB", asked.Result);
        Assert.DoesNotContain("Content-Type", asked.Result);
    }

    [Theory]
    [InlineData("HTTP/1.1 500 Oops\r\nContent-Length: 1\r\n\r\nx", 10, 10, "HTTP 500 Oops")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nabc", 0.3, 10, "Request timeout")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nabc", 10, 0.3, "Request timeout")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 90\r\n\r\nabcdefghijklmnopqrstuvwxyz", 10, 10, "The answer is too long")]
    public void Whatever_goes_wrong_is_a_failure_with_a_reason(string answer, double timeout, double stall, string reason)
    {
        FrameLoop.Reset();
        WebRequest request = WebRequest.Get(Serve(answer, close: false).Address);
        (request.TimeoutSeconds, request.StallSeconds, request.MaxBytes) = (timeout, stall, 20);
        Wait(request);
        Assert.Equal((false, reason), (request.IsSuccess, request.Error));
    }

    [Fact]
    public void A_call_can_be_aborted_and_only_web_addresses_are_called()
    {
        FrameLoop.Reset();
        WebRequest request = WebRequest.Get(Serve("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n", close: false).Address);
        request.Send();
        request.Abort();
        Wait(request);
        Assert.Equal("Request aborted", request.Error);
        WebRequest file = WebRequest.Get("file:///etc/passwd");
        Wait(file);
        Assert.False(file.IsSuccess);
        Assert.False(App.OpenAddress("file:///etc/passwd"));
    }
}
