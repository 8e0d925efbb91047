using MessagePack;

namespace Tovan.SceneObjectSystem;

/// <summary>Reads and writes the files that tell what stands where in a world.</summary>
public static class SceneFiles
{
    /// <summary>Throws for anything that is no such file: nothing of it is used then.</summary>
    public static T Read<T>(ReadOnlyMemory<byte> file) where T : class
    {
        return MessagePackSerializer.Deserialize<T?>(file, MessagePackStartup.Options) ?? throw new InvalidDataException("The file is empty.");
    }

    public static byte[] Write<T>(T record) where T : class
    {
        return MessagePackSerializer.Serialize(record, MessagePackStartup.Options);
    }
}
