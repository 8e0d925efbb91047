using MessagePack;
using MessagePack.Resolvers;

namespace Tovan.SceneObjectSystem;

/// <summary>Sets up the codec of the world's files, once, whichever thread comes first.</summary>
public static class MessagePackStartup
{
    private static readonly Lazy<MessagePackSerializerOptions> serializerRegistered = new(Register);

    internal static MessagePackSerializerOptions Options => serializerRegistered.Value;

    public static void Initialize() => _ = serializerRegistered.Value;

    /// <summary>What is shorter than 64 bytes stays as it is: the codec's own threshold is just that.</summary>
    private static MessagePackSerializerOptions Register() => MessagePackSerializerOptions.Standard
        .WithResolver(CompositeResolver.Create(EngineValueFormatter.All, [StandardResolver.Instance]))
        .WithCompression(MessagePackCompression.Lz4BlockArray)
        .WithSecurity(MessagePackSecurity.UntrustedData);
}
