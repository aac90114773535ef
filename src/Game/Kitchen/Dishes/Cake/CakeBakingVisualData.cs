/*
 * Hands one mould's sprite names, offsets and scale to a RawCake. The sprites change at once,
 * while the offsets and the scale are only stored there until baking begins.
 */
namespace Corvel.QZB.Desserts.Cake;

/// <summary>How a cake looks in one of the moulds.</summary>
[Authored]
public class CakeBakingVisualData
{
    [Authored]
    List<string> _batterLayerSpriteNames = [];

    [Authored]
    string _bakedCakeSpriteName = "";

    [Authored]
    string _burntCakeSpriteName = "";

    [Authored]
    Vector3 _offSetInOven;

    [Authored]
    Vector3 _cookableCakeOffset;

    [Authored]
    Vector3 _cookableCakeScale = Vector3.One;

    public void ApplyTo(RawCake cake)
    {
        // The shorter list decides: with three names and five layers, the last two layers stay as
        // they are.
        for (int i = 0; i < Math.Min(_batterLayerSpriteNames.Count, cake.BatterSpriteLayers.Count); i++)
        {
            // An empty name means that this mould has no such layer.
            cake.BatterSpriteLayers[i].Owner.Active = _batterLayerSpriteNames[i].Length > 0;
            cake.BatterSpriteLayers[i].SwitchSprite(_batterLayerSpriteNames[i]);
        }
        cake.BakedCakeSprite?.SwitchSprite(_bakedCakeSpriteName);
        cake.BurntCakeSprite?.SwitchSprite(_burntCakeSpriteName);
        cake.OffsetInOven = _offSetInOven;
        cake.CookableCakeOffset = _cookableCakeOffset;
        cake.CookableCakeScale = _cookableCakeScale;
    }
}
