using Tovan.Engine;
using Tovan.Protocol;

namespace Tovan.LocalServer;

/// <summary>What friends write to each other: the latest lines of each two, in a file of their own beside the accounts. Whoever was away reads them when he comes back.</summary>
internal sealed class Talks(string accountFile)
{
    private readonly string _folder = Path.ChangeExtension(Path.GetFullPath(accountFile), ".talks");
    private readonly Dictionary<string, ChatChannel> _talks = [];

    /// <summary>None when the two have not written yet.</summary>
    public ChatChannel? Find(int one, int other)
    {
        string file = FileOf(one, other);
        if (!_talks.TryGetValue(file, out ChatChannel? talk) && File.Exists(file))
        {
            _talks.Add(file, talk = new ChatChannel(Read(file)));
        }

        return talk;
    }

    /// <summary>With a full disk only those hear it who are there.</summary>
    public Chat.ChatMsg Add(int author, int friend, Chat.ChatMsg said)
    {
        string file = FileOf(author, friend);
        ChatChannel talk = Find(author, friend) ?? (_talks[file] = new ChatChannel());
        Chat.ChatMsg line = talk.Add(author, said);
        SafeFile.Try(() =>
        {
            PrivateStorage.CreateFolder(_folder);
            SafeFile.Write(file, ProtoJson.Write(new Talk { Lines = { talk.Lines } }));
        });
        return line;
    }

    private static IEnumerable<Chat.ChatMsg> Read(string file)
    {
        try
        {
            if (ProtoJson.TryReadOwn(File.ReadAllText(file), out Talk? talk, out string? error))
            {
                return talk.Lines;
            }

            Log.Warning($"{file} cannot be read: {error}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning(error.Message);
        }

        return [];
    }

    private string FileOf(int one, int other) => Path.Combine(_folder, $"{Math.Min(one, other)}-{Math.Max(one, other)}.json");
}
