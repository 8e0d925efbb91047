using Google.Protobuf;

namespace Tovan.Protocol.Tests;

/// <summary>Wire bytes as a person writes them: "08 0F 2A".</summary>
internal static class Hex
{
    public static string Of(IMessage message) => string.Join(' ', message.ToByteArray().Select(b => b.ToString("X2")));

    public static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

    /// <summary>The message is written as these bytes and read back from them.</summary>
    public static void Fits(string hex, IMessage message)
    {
        Assert.Equal(hex, Of(message));
        Assert.Equal(message, message.Descriptor.Parser.ParseFrom(Bytes(hex)));
    }
}
