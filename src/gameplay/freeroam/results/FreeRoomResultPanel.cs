using cfg;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Protocol;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.FreeRoam;
using Tovan.Vantorra.LogicDefines.Interfaces;
using VantorraV2.Http.PeripheralSystem.Global;
using VantorraV2.Http.PeripheralSystem.Home;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What a drive through free roam has brought: its stunts one after the other, then all points, then the money. A press shows the end of what is counting.</summary>
public sealed partial class FreeRoomResultPanel : IQaviOpen<UserBaseInfo>
{
    private const double SecondsBefore = 0.5;

    // Seconds for a row to grow, and for a number to run up; one more for each of these amounts.
    private const float _itemAniTime = 0.3f;
    private const float LeastCount = 1;
    private const float ScorePerSecond = 10_000_000;
    private const float CoinsPerSecond = 10_000;
    private const int Tries = 3;
    private const int BaseScoreKey = 0;

    private readonly List<ScoreDetailItemData> _scoreDetailDataList = [];
    private float _rowsShown;
    private bool skipCurAni;

    /// <param name="player">Who has driven; the match and its data are gone by now.</param>
    public GameTask<bool> OnOpen(UserBaseInfo player)
    {
        NickName.Value = player?.Nickname ?? "";
        if (player is not null)
        {
            HeadIcon.Sprite = CommonPlayerHeadItem.FaceOf(player.Uid, player.HeadImg);
        }

        return GameTask.FromResult(true);
    }

    protected override GameTask<bool> OnOpen(ParamVo param) => OnOpen(param.Get<UserBaseInfo>()!);

    protected override void Initialize()
    {
        Write(BestScore, 0);
        Write(Score, 0);
        Write(MoneyCnt, 0);
        ShowBtnBack(false);
    }

    protected override void Start() => Fetch().Forget();

    protected override void OnEventClickNoRaycastAreaAction() => skipCurAni = true;

    protected override void OnEventExitAction()
    {
        (Kernel.Inst.GetModule<IGamePlay>() as LogicGamePlay)?.DoExit().Forget();
        Close();
    }

    private async GameTask Fetch()
    {
        await GameTask.Delay(SecondsBefore, DestroyToken);
        Kernel.Inst.GetModule<ILogicNetwork>()?.HttpRequestPostAsync(HttpOperations.FetchFreePlayRecord.Path, ProtoJson.Write(new FetchFreePlayRecordCs()), OnAnswer, Tries);
    }

    private void OnAnswer(bool success, string data, int code, string message)
    {
        if (DestroyToken.IsCancellationRequested)
        {
            return;
        }

        if (!success)
        {
            Kernel.Log.Error($"FreePlayRecord Error: {code} {message}");
            OnEventExitAction();
            return;
        }

        ProtoJson.TryRead(data, out FetchFreePlayRecordSc? reply, out _);
        ShowData(reply?.Record ?? new FreePlayRecordCacheInfo()).Forget();
    }

    private async GameTask ShowData(FreePlayRecordCacheInfo record)
    {
        _scoreDetailDataList.Add(new ScoreDetailItemData(Texts.Of("GoodGood_BaseScore"), record.ActionDetail.TryGetValue(BaseScoreKey, out int score) ? score : 0));
        foreach ((int key, int points) in record.ActionDetail)
        {
            if (key != BaseScoreKey && points > 0)
            {
                _scoreDetailDataList.Add(new ScoreDetailItemData(NameOf((GoodGoodMulKey)key), points));
            }
        }

        _scoreDetailDataList.Sort(static (a, b) => b.Score.CompareTo(a.Score));
        Librarys.Init(_scoreDetailDataList.Count, MakeRow);
        await Run(_scoreDetailDataList.Count * _itemAniTime, ShowRows);
        await Run(LeastCount + (record.Score / ScorePerSecond), part =>
        {
            Write(Score, (long)((double)part * record.Score));
            Write(BestScore, part < 1 ? record.BestScore : Math.Max(record.BestScore, record.Score));
        });
        await Run(LeastCount + (record.Coin / CoinsPerSecond), part => Write(MoneyCnt, (long)((double)part * record.Coin)));
        ShowBtnBack(true);
    }

    private static string NameOf(GoodGoodMulKey key)
    {
        string? term = Kernel.Inst.GetModule<IGameplayConfig>()?.Tables.GoodGoodTable.GetOrDefault(key)?.LocalizationTerm;
        return string.IsNullOrEmpty(term) ? key.ToString() : Texts.Of(term);
    }

    /// <summary>Tells how much is done, up to 1, which comes at once when the player presses.</summary>
    private async GameTask Run(float seconds, Action<float> onProgress)
    {
        skipCurAni = false;
        for (float elapsed = 0; elapsed < seconds && !skipCurAni; elapsed += Clock.DeltaTime)
        {
            onProgress(elapsed / seconds);
            await GameTask.NextFrame(DestroyToken);
        }

        onProgress(1);
    }

    /// <summary>The list follows the row that grows.</summary>
    private void ShowRows(float part)
    {
        _rowsShown = part * _scoreDetailDataList.Count;
        for (int i = 0; i < Librarys.ShownCount; i++)
        {
            ListRow row = Librarys.ShownAt(i);
            Grow(row, row.Index);
        }

        int growing = Math.Min((int)_rowsShown, _scoreDetailDataList.Count - 1);
        if (Librarys.ShownByIndex(growing) is null)
        {
            Librarys.MoveTo(growing);
        }
    }

    /// <summary>In width only: the list needs the height to place the rows below.</summary>
    private void Grow(ListRow row, int index) => row.Rect.LocalScale = new System.Numerics.Vector3(Math.Clamp(_rowsShown - index, 0, 1), 1, 1);

    private ListRow? MakeRow(RecycledList list, int index)
    {
        ListRow row = list.NewRow("ScoreDetailItem");
        ScoreDetailItemParts parts = (ScoreDetailItemParts)(row.UserObject ??= new ScoreDetailItemParts(row.Rect));
        parts.NameText.Value = _scoreDetailDataList[index].Name;
        parts.ScoreText.Value = Pictures.GetStringByThousandNotation(_scoreDetailDataList[index].Score);
        Grow(row, index);
        return row;
    }

    private void ShowBtnBack(bool isShown) => BtnBack.SceneObject.SetActive(isShown);

    private static void Write(Text text, long value) => text.Value = Pictures.GetStringByThousandNotation(value);
}
