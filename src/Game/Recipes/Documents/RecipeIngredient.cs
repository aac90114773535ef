using System.Globalization;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>An amount of one ingredient.</summary>
public class RecipeIngredient
{
    readonly string m_IngredientType;
    readonly string m_Fraction;
    float m_Quantity;
    float m_InitialQuantity;
    readonly BakingEnums.eIngredientUnit m_QuantityUnit;
    readonly string? _ingredientPrefabPath;
    readonly bool _excludedFromMaxQuantity;

    /// <summary>As a cook writes it: "1 1/2", "3/4", "2".</summary>
    public RecipeIngredient(
        string type,
        string fraction,
        BakingEnums.eIngredientUnit quantUnit,
        string? customPath,
        bool excludedFromMaxQuantity
    )
    {
        m_IngredientType = type;
        m_Fraction = fraction;
        m_QuantityUnit = quantUnit;
        _ingredientPrefabPath = customPath;
        _excludedFromMaxQuantity = excludedFromMaxQuantity;
        m_Quantity = m_InitialQuantity = Parse(fraction);
    }

    public RecipeIngredient(string type, float quantity, BakingEnums.eIngredientUnit quantUnit, bool excludedFromMaxQuantity)
    {
        m_IngredientType = type;
        m_Fraction = quantity.ToString(CultureInfo.InvariantCulture);
        m_QuantityUnit = quantUnit;
        _excludedFromMaxQuantity = excludedFromMaxQuantity;
        m_Quantity = m_InitialQuantity = quantity;
    }

    public string IngredientType => m_IngredientType;
    public string Fraction => m_Fraction;
    public float Quantity
    {
        get => m_Quantity;
        set => m_Quantity = value;
    }
    public float InitialQuantity => m_InitialQuantity;
    public bool ExcludedFromMaxQuantity => _excludedFromMaxQuantity;
    public BakingEnums.eIngredientUnit QuantityUnit => m_QuantityUnit;
    public string? IngredientPrefabPath => _ingredientPrefabPath;

    public RecipeIngredient Copy() => (RecipeIngredient)MemberwiseClone();

    public void AddQuantity(float quantity)
    {
        m_Quantity += quantity;
        if (quantity > 0)
            m_InitialQuantity = m_Quantity;
    }

    public void RemoveQuantity(float quantity) => m_Quantity -= quantity;

    static float Parse(string text)
    {
        float whole = 0;
        string[] parts = text.Split(' ');
        string rest = parts[0];
        if (parts.Length == 2)
        {
            whole = Elements.Number(parts[0]);
            rest = parts[1];
        }
        return whole
            + (rest.Split('/') is [var over, var under] ? Elements.Number(over) / Elements.Number(under, 1) : Elements.Number(rest));
    }
}
