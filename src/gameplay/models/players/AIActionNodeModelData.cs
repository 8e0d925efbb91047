namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>One step in the plan of a computer driver.</summary>
public partial class AIActionNodeModelData
{
    public int AI_Uid => AiId;
}
