/*
 * Checks the helpers the recipes share: shuffled numbers, beginning anew, the numbers of a step,
 * and stored pictures. They are static and work on saved or configured state, so each test gets a
 * fresh kitchen, whose only configured step is Freezer.
 */
using System.Collections;
using Corvel.Configurations;
using Corvel.QZB;
using Corvel.Saving;

namespace Corvel.Game.Tests.Recipes;

public sealed class SharedFunctionTests : IDisposable
{
    readonly Kitchen kitchen = new(k => k.Write("Configs/Configurations.json", """{"Freezer": {"OkStart": 0.9}}"""));

    public void Dispose() => kitchen.Dispose();

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(8)]
    public void Numbers_come_in_another_order_each_time_and_never_twice_in_a_row(int count)
    {
        int last = -1;
        for (int round = 0; round < 200; round++)
        {
            // The count matters only when a key is first used. Later rounds pass 99 and must still
            // get numbers below the first count.
            int[] numbers = [.. Enumerable.Range(0, count).Select(_ => GenericFunctions.GetShuffledIndex("key", round == 0 ? count : 99))];
            Assert.Equal(Enumerable.Range(0, count), numbers.Order());
            // A new round may not begin with the number that ended the last one. With a count of 1
            // this cannot be avoided, and -1 lets the first round pass.
            Assert.True(count == 1 || numbers[0] != last);
            last = numbers[^1];
        }
        Assert.Throws<ArgumentOutOfRangeException>(() => GenericFunctions.GetShuffledIndex("other", 0));
    }

    [Fact]
    public void Beginning_anew_leaves_the_seasonal_cakes()
    {
        foreach (string recipe in new[] { "Cake", "CakeEaster" })
            SaveManager.Instance.Save(recipe + "_IsFirstTimeUserExperience", false);
        GenericFunctions.ResetGame();
        // Each default is the opposite of the expected value, so neither check can pass on a
        // missing entry: Cake was written as true, and CakeEaster still holds its false.
        Assert.True(SaveManager.Instance.Load("Cake_IsFirstTimeUserExperience", false));
        Assert.False(SaveManager.Instance.Load("CakeEaster_IsFirstTimeUserExperience", true));
        Assert.Equal(
            (true, false, false),
            (GenericFunctions.IsRecipe("CakeEaster"), GenericFunctions.IsRecipe("cake"), GenericFunctions.IsRecipe("Lunchbox"))
        );
    }

    [Fact]
    public void A_steps_numbers_come_from_the_configuration_or_from_the_game()
    {
        DataServerClient.IsOffline = true;
        ConfigurationManager.Instance.Initialize();
        float Number(Hashtable? values, string key) => Convert.ToSingle(values![key], System.Globalization.CultureInfo.InvariantCulture);
        // Freezer is configured with 0.9. Oven is not, so its 0.6 comes from the game's own
        // values. A step known to neither gives null.
        Assert.Equal(
            (0.9f, 0.6f),
            (Number(GenericFunctions.LoadValues("Freezer"), "OkStart"), Number(GenericFunctions.LoadValues("Oven"), "OkStart"))
        );
        Assert.Null(GenericFunctions.LoadValues("Nothing"));
    }

    [Fact]
    public void Pictures_of_dishes_are_kept_by_name()
    {
        string folder = GameConstants.DIRECTORY_OF_FOOD_EATING_IMAGES;
        GenericFunctions.SaveTexture(folder, "Soup", new Texture(3, 2));
        Assert.Equal(3, GenericFunctions.LoadTexture(folder, "Soup")!.Width);
        // Deleting takes only the name of the dish, without the folder it was saved in.
        GenericFunctions.DeleteTextures("Soup");
        Assert.Null(GenericFunctions.LoadTexture(folder, "Soup"));
    }
}
