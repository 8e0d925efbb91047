using MessagePack;
using MessagePack.Resolvers;

namespace Tovan.SceneObjectSystem;

/// <summary>Sets up the codec of the world's files, once.</summary>
public static class MessagePackStartup
{
    private static bool serializerRegistered;

    internal static MessagePackSerializerOptions Options { get; private set; } = null!;

    public static void Initialize()
    {
        if (serializerRegistered)
        {
            return;
        }

        // What is shorter than 64 bytes stays as it is; the codec's own threshold is just that.
        serializerRegistered = true;
        Options = MessagePackSerializerOptions.Standard
            .WithResolver(CompositeResolver.Create(EngineValueFormatter.All, [StandardResolver.Instance]))
            .WithCompression(MessagePackCompression.Lz4BlockArray)
            .WithSecurity(MessagePackSecurity.UntrustedData);
    }
}
