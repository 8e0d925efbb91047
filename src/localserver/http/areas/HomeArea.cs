using Tovan.Engine;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Global;
using VantorraV2.Http.PeripheralSystem.Home;

namespace Tovan.LocalServer;

/// <summary>What the hall asks for: red dots, records, boards, questionnaires.</summary>
internal sealed class HomeArea(World world)
{
    private const int BoardLength = 100;
    private const int RecordsOnPage = 20;

    /// <summary>The board of stunt scores; any other is that of ranks.</summary>
    private const int StuntBoard = 1;

    public void Register(HttpHandlers handlers)
    {
        handlers.On(HttpOperations.FetchHotDot, static (call, _) => new FetchHotDotSc { HotDot = call.Caller.Extra.HotDot });
        handlers.On(HttpOperations.FetchQuestionnaire, FetchQuestionnaire);
        handlers.On(HttpOperations.FinishQuestionnaire, FinishQuestionnaire);
        handlers.On(HttpOperations.UploadFeedback, UploadFeedback);
        handlers.On(HttpOperations.FetchFreePlayRecord, (call, _) => new FetchFreePlayRecordSc
        {
            Record = world.RoamRecords.GetValueOrDefault(call.Uid) ?? new FreePlayRecordCacheInfo { Uid = call.Uid, BestScore = call.Caller.Extra.FreePlayBestScore },
        });
        handlers.On(HttpOperations.FetchRankingChange, FetchRankingChange);
        handlers.On(HttpOperations.FetchGameRecord, static (call, request) => new FetchGameRecordSc
        {
            GameRecords = { call.Caller.Records.Skip(Math.Max(0, request.Page) * RecordsOnPage).Take(RecordsOnPage) },
        });
        handlers.On(HttpOperations.GetTencentUserSig, static (call, _) => new GetTencentUserSigSc { UserSig = $"local-{call.Uid}" });
        handlers.On(HttpOperations.FetchRankingLevelRank, FetchRankingLevelRank);
        handlers.On(HttpOperations.UpdateGameRecordPublicLevel, UpdateGameRecordPublicLevel);
        handlers.On(HttpOperations.NotifyPlayerUpdateInRoom, NotifyPlayerUpdateInRoom);
    }

    private FetchQuestionnaireSc FetchQuestionnaire(HttpCall call, FetchQuestionnaireCs request) => world.Catalogue.News.Questions is { IsOn: true } questions
        ? new FetchQuestionnaireSc { Url = questions.Address, Finished = call.Caller.AnsweredQuestions == questions.Id, Rewards = { ActivityArea.CoinsOf(questions.Coins) } }
        : new FetchQuestionnaireSc { Finished = true };

    private FinishQuestionnaireSc FinishQuestionnaire(HttpCall call, FinishQuestionnaireCs request)
    {
        if (world.Catalogue.News.Questions is not { IsOn: true } questions || call.Caller.AnsweredQuestions == questions.Id)
        {
            return new FinishQuestionnaireSc();
        }

        call.Caller.AnsweredQuestions = questions.Id;
        call.Caller.Extra.Coin += questions.Coins;
        world.Accounts.Save(call.Caller);
        GarageArea.TellCoins(world, call.Caller);
        return new FinishQuestionnaireSc { Rewards = { ActivityArea.CoinsOf(questions.Coins) } };
    }

    /// <summary>A line for each, for whoever mends the game. The player is thanked only when it is there.</summary>
    private UploadFeedbackSc UploadFeedback(HttpCall call, UploadFeedbackCs request)
    {
        Limits.Check(request.CalculateSize(), Limits.Feedback);
        string time = DateTimeOffset.FromUnixTimeMilliseconds(World.DateMs).ToString("u", System.Globalization.CultureInfo.InvariantCulture);
        PrivateStorage.Append(world.Options.FeedbackFile, $"{time} {call.Uid} {ProtoJson.Write(request)}\n");
        return new UploadFeedbackSc();
    }

    /// <summary>The hall shows each change once.</summary>
    private FetchRankingChangeSc FetchRankingChange(HttpCall call, FetchRankingChangeCs request)
    {
        FetchRankingChangeSc reply = new() { RankingChange = call.Caller.RankingChange };
        if (call.Caller.RankingChange is not null)
        {
            call.Caller.RankingChange = null;
            world.Accounts.Keep(call.Caller);
        }

        return reply;
    }

    private FetchRankingLevelRankSc FetchRankingLevelRank(HttpCall call, FetchRankingLevelRankCs request)
    {
        Func<Account, int> score = request.RankType == StuntBoard ? Boards.StuntScore : Boards.RankScore;
        Func<Account, int> place = Boards.Places(world, score);
        return new FetchRankingLevelRankSc
        {
            Users = { world.Accounts.Everybody.Where(account => score(account) > 0).OrderByDescending(score).Take(BoardLength).Select(Describe) },
            Self = Describe(call.Caller),
        };

        RankingUserInfo Describe(Account account) => new()
        {
            UserBaseInfo = account.Profile.UserBaseInfo,
            RankingLevel = account.Profile.RankLevel,
            BestScore = account.Extra.FreePlayBestScore,
            Rank = place(account),
        };
    }

    private UpdateGameRecordPublicLevelSc UpdateGameRecordPublicLevel(HttpCall call, UpdateGameRecordPublicLevelCs request)
    {
        call.Caller.Extra.Switch.GameRecordPublicLevel = request.Level;
        world.Accounts.Save(call.Caller);
        return new UpdateGameRecordPublicLevelSc { Switch = call.Caller.Extra.Switch };
    }

    private NotifyPlayerUpdateInRoomSc NotifyPlayerUpdateInRoom(HttpCall call, NotifyPlayerUpdateInRoomCs request)
    {
        world.TellMates(call.Uid);
        return new NotifyPlayerUpdateInRoomSc();
    }
}
