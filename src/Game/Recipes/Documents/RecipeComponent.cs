namespace Corvel.QZB;

/// <summary>A thing that a recipe uses: where its template is, and after which step it may go.</summary>
public class RecipeComponent(string id, string? prefabName, BakingEnums.eComponentTypes type)
{
    readonly string m_ID = id;
    readonly string? m_PrefabName = prefabName;
    string m_CopyFrom = "";
    readonly BakingEnums.eComponentTypes m_ComponentType = type;
    int m_UnloadRecipeStepIndex = -1;

    public string ID => m_ID;
    public string? PrefabName => m_PrefabName;
    public string CopyFrom
    {
        get => m_CopyFrom;
        set => m_CopyFrom = value;
    }
    public int UnloadRecipeStepIndex
    {
        get => m_UnloadRecipeStepIndex;
        set => m_UnloadRecipeStepIndex = value;
    }
    public BakingEnums.eComponentTypes ComponentType => m_ComponentType;
}
