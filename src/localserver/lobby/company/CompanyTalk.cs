using Chat;

namespace Tovan.LocalServer;

/// <summary>Computer players answer those who write to them: briefly, in their language, and not for ever.</summary>
internal sealed class CompanyTalk
{
    private const string UsualLanguage = "en";

    private readonly World _world;
    private readonly Company _company;

    /// <summary>How often a player was answered, and when last.</summary>
    private readonly Dictionary<int, (int Answers, long LastMs)> _talks = [];

    public CompanyTalk(World world, ChatService chat, Company company)
    {
        (_world, _company) = (world, company);
        chat.ToWorld += author => Answer(author, company.FindFree(), chat.SayToWorld);
        chat.ToFriend += (author, friend) => Answer(author, friend, (computer, line) => chat.SayToFriend(computer, author, line));
        chat.ToRoom += (author, rid) => Answer(author, world.RoomOf(author)?.Members.FirstOrDefault(world.Accounts.IsComputer), (computer, line) => chat.SayToRoom(computer, rid, line));
    }

    private void Answer(int author, int? computer, Action<int, ChatMsg> say)
    {
        if (_world.Accounts.IsComputer(author) || computer is not { } speaker || !_world.Accounts.IsComputer(speaker))
        {
            return;
        }

        (int answers, long lastMs) = _talks.GetValueOrDefault(author);
        answers = World.NowMs - lastMs > _company.Rules.ForgetMs ? 0 : answers;
        if (answers < _company.Rules.MostAnswers)
        {
            ChatMsg line = Write(author, answers);
            _company.Later(_company.Rules.AnswerMs, () => say(speaker, line));
            _talks[author] = (answers + 1, World.NowMs);
        }
    }

    private ChatMsg Write(int reader, int answers)
    {
        string[] lines = _company.Rules.Lines.GetValueOrDefault(_world.Languages.GetValueOrDefault(reader, UsualLanguage)) ?? _company.Rules.Lines[UsualLanguage];
        return new ChatMsg { MsgType = (int)ChatMsgType.ChatMsgTypeText, TextMsg = new TextMsg { Content = lines[answers % lines.Length] } };
    }
}
