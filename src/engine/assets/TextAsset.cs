using System.Text;

namespace Tovan.Engine;

/// <summary>A content file as it is, for those who decode it themselves.</summary>
public sealed class TextAsset(byte[] bytes) : EngineObject
{
    public byte[] Bytes => bytes;

    public string Text => Encoding.UTF8.GetString(bytes);
}
