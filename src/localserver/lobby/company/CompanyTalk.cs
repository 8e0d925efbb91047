using Chat;

namespace Tovan.LocalServer;

/// <summary>Computer players answer who writes to them or whom nobody else answers: briefly, in his language, and not for ever.</summary>
internal sealed class CompanyTalk
{
    private const string UsualLanguage = "en";

    /// <summary>Beside the rooms, which have their own numbers.</summary>
    private const int WorldChannel = 0;

    private readonly World _world;
    private readonly Company _company;

    /// <summary>How often a player was answered, and when last.</summary>
    private readonly Dictionary<int, (int Answers, long LastMs)> _talks = [];

    /// <summary>When each of the humans last said something, by channel and player.</summary>
    private readonly Dictionary<(int Channel, int Author), long> _spokeMs = [];

    public CompanyTalk(World world, ChatService chat, Company company)
    {
        (_world, _company) = (world, company);
        chat.ToFriend += (author, friend, _) => company.Later(Rules.AnswerMs, () => Answer(author, friend, isFriend: true, line => chat.SayToFriend(friend, author, line)));
        chat.ToWorld += (author, said) =>
        {
            // A call for mates wants no words.
            if (said.EnlistMsg is null)
            {
                Hear(author, said, WorldChannel, world.Lobby.Keys, Known(), () => company.FindFree(), chat.SayToWorld);
            }
        };
        chat.ToRoom += (author, rid, said) =>
        {
            int[] members = [.. world.RoomOf(author)?.Members ?? []];
            int[] mates = [.. members.Where(world.Accounts.IsComputer)];
            Hear(author, said, rid, members, mates, () => mates.Length > 0 ? mates[0] : null, (computer, line) => chat.SayToRoom(computer, rid, line));
        };

        IEnumerable<int> Known() => world.Catalogue.ComputerPlayers.Select(static player => player.Uid);
    }

    private CompanyRules Rules => _company.Rules;

    /// <param name="readers">Everybody who can answer.</param>
    /// <param name="computers">Those who may be meant.</param>
    private void Hear(int author, ChatMsg said, int channel, IEnumerable<int> readers, IEnumerable<int> computers, Func<int?> findSpeaker, Action<int, ChatMsg> say)
    {
        Forget();
        _spokeMs[(channel, author)] = World.NowMs;
        string text = said.TextMsg?.Content ?? "";
        int named = computers.FirstOrDefault(uid => text.Contains(_world.Accounts.Get(uid).Profile.UserBaseInfo.Nickname, StringComparison.OrdinalIgnoreCase));
        if (named != 0)
        {
            _company.Later(Rules.AnswerMs, () => Answer(author, named, isFriend: false, line => say(named, line)));
            return;
        }

        bool mayBeAnswered = readers.Any(uid => uid != author && !_world.Accounts.IsComputer(uid));
        _company.Later(mayBeAnswered ? Rules.AnswerForOthersMs : Rules.AnswerMs, () =>
        {
            if (!IsAnswered(author, channel) && findSpeaker() is { } speaker)
            {
                Answer(author, speaker, isFriend: false, line => say(speaker, line));
            }
        });
    }

    /// <summary>He talks with another human, or did a moment ago.</summary>
    private bool IsAnswered(int author, int channel) =>
        _spokeMs.Any(said => said.Key.Channel == channel && said.Key.Author != author && !IsForgotten(said.Value));

    private bool IsForgotten(long saidMs) => World.NowMs - saidMs > Rules.ForgetMs;

    private void Forget()
    {
        foreach (((int Channel, int Author) place, long saidMs) in _spokeMs)
        {
            if (IsForgotten(saidMs))
            {
                _spokeMs.Remove(place);
            }
        }

        foreach ((int author, (_, long lastMs)) in _talks)
        {
            if (IsForgotten(lastMs))
            {
                _talks.Remove(author);
            }
        }
    }

    private void Answer(int author, int speaker, bool isFriend, Action<ChatMsg> say)
    {
        if (!_world.Accounts.IsComputer(speaker))
        {
            return;
        }

        (int answers, long lastMs) = _talks.GetValueOrDefault(author);
        answers = IsForgotten(lastMs) ? 0 : answers;
        string[] lines = LinesFor(author, isFriend);
        if (answers < Math.Min(Rules.MostAnswers, lines.Length))
        {
            _talks[author] = (answers + 1, World.NowMs);
            say(new ChatMsg { MsgType = (int)ChatMsgType.ChatMsgTypeText, TextMsg = new TextMsg { Content = lines[answers] } });
        }
    }

    /// <summary>Only friends can be invited, and whoever sits in the team already asks for nothing.</summary>
    private string[] LinesFor(int reader, bool isFriend)
    {
        string language = _world.Languages.GetValueOrDefault(reader, UsualLanguage);
        language = Rules.Lines.ContainsKey(language) ? language : UsualLanguage;
        string[] lines = Rules.Lines[language];
        return isFriend ? [lines[0], Rules.LineToFriends[language], .. lines[1..]] : lines;
    }
}
